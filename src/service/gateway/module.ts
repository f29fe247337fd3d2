// Brings the bridge by which requests go in the group's apps.
import "../bridge/breezel";
import { moduleBuild } from "./builds";
import { installGateway } from "./client";

(window as any).ctrl ??= {};

export default installGateway(moduleBuild);
