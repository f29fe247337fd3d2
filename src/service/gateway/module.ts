import { moduleBuild } from "./builds";
import { installGateway } from "./client";

(window as any).ctrl ??= {};

export default installGateway(moduleBuild);
