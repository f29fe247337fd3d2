// The gateway for page components.
import { inMiniProgram } from "../../shared/runtime";
import { componentBuild } from "../gateway/builds";
import { componentRequest } from "./component-request";

export { config, getCommonError, isObject, RESPONSE_TYPE } from "./component-request";

export const request = componentRequest(componentBuild, inMiniProgram);
