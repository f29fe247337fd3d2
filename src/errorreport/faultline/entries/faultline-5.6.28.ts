import { build5628 } from "../builds";
import { start } from "../start";

start(build5628());
