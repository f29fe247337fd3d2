// The same for page bundles that bring the client with the risk signer.
import { signerBuild } from "../gateway/builds";
import { componentRequest } from "./component-request";

export { config, getCommonError, isObject, RESPONSE_TYPE } from "./component-request";

export const request = componentRequest(signerBuild, false);
