import { olderBuild } from "../ability/builds";
import { wakeClient } from "../ability/wake-client";

export default wakeClient(olderBuild);
