/*
 * Turns the gateway client's success and failure callbacks into one promise.
 */
import type { GatewayResponse, WrapperParams, WrapperResponse } from "../../../service/api";
import { request } from "../../../service/wrappers/component-gateway";
import { valueAt } from "../../../shared/values/objects";

const failureMessage = "Gatx接口调用失败";
const successType = 0;

/** Sends a request through the components' gateway client; resolves to the `resultValue` of its response. */
export function requestResultValue(gatewayParams: WrapperParams) {
  return new Promise<unknown>((resolve, reject) => {
    const onSuccess = ({ ret, retType, data }: WrapperResponse) => {
      // A given `retType` decides alone. Without one the text of `ret` does: ["SUCCESS::ok"] gives
      // 0 === 0, ["FAIL"] gives false === 0.
      const isSuccess = (retType ?? (String(ret).includes("SUCCESS") && successType)) === successType;
      // An empty `ret`, or one that is no array, doesn't count as a failure and resolves.
      if (Array.isArray(ret) && ret.length && !isSuccess) reject(new Error(failureMessage));
      else resolve(valueAt(data, "resultValue"));
    };
    const onFailure = (failure?: GatewayResponse) => reject(new Error(failure?.ret?.[0] ?? failureMessage));
    request(gatewayParams, onSuccess, onFailure);
  });
}
