import { build5622 } from "../builds";
import { start } from "../start";

start(build5622());
