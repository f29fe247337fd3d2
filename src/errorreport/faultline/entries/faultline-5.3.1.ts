import { build531 } from "../builds";
import { start } from "../start";

start(build531());
