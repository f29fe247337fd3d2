// Brings the bridge over which requests go in the group's apps.
import "../../bridge/breezel";
import { moduleBuild } from "../builds";
import { installGateway } from "../client";

declare global {
  interface Window {
    /** A namespace that older page modules expect to find once this module has loaded. */
    ctrl?: object;
  }
}

window.ctrl ??= {};

export default installGateway(moduleBuild);
