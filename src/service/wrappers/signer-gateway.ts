import { signerBuild } from "../gateway/builds";
import { componentRequest } from "./component-wrapper";

// The same wrapper for page bundles that bring the client with the risk signer.

export { isPlainObject as isObject } from "../../shared/values/objects";
export { RESPONSE_TYPE } from "../gateway/results";
export { getCommonError } from "./failure";
export { config } from "./page-client";

export const request = componentRequest(signerBuild, false);
