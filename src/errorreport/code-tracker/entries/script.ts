import { attempt } from "../../../shared/guarded";
import { installCodeTracker } from "../install";

// The page's next scripts may be in the same combo file: nothing may stop them.
attempt(installCodeTracker);
