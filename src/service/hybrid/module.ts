import { installHybrid } from "./install";

/** For pages whose head doesn't load the layer. */
export default installHybrid();
