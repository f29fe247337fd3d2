import { build5125 } from "../builds";
import { start } from "../start";

start(build5125());
