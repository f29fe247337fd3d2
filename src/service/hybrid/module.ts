import { installHybrid } from "./install";

/** For pages whose head doesn't bring the layer. */
export default installHybrid();
