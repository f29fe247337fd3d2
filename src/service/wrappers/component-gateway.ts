import { inMiniProgram } from "../../shared/runtime";
import { componentBuild } from "../gateway/builds";
import { componentRequest } from "./component-wrapper";

export { isPlainObject as isObject } from "../../shared/values/objects";
export { RESPONSE_TYPE } from "../gateway/results";
export { getCommonError } from "./failure";
export { config } from "./page-client";

export const request = componentRequest(componentBuild, inMiniProgram);
