import { build5618 } from "../builds";
import { start } from "../start";

start(build5618());
