import { requestJsonp } from "../../../shared/jsonp";
import { toPairs } from "../signed-address";
import type { GatewayRequest } from "../types";

/** Sends a request as a script; a function of the page, named in the address, receives the answer. */
export function requestJSONP(this: GatewayRequest, fail: (reason: string) => void) {
  const { params, options, client } = this;
  const { sign } = this.build;
  const name = `gatxjsonp${params.jsonpIncPrefix || ""}${++client.callbacks}`;
  options.querystring!.callback = name;
  const address = `${options.path}?${toPairs(options.querystring)}&${toPairs(options.postdata)}`;
  return new Promise<void>((done) => {
    requestJsonp(sign ? sign(address, params) : address, name, {
      timeoutMs: Number(params.timeout) || 20000,
      absorbLate: true,
    }).then(
      (answer) => {
        options.results = [answer];
        done();
      },
      (reason) =>
        fail(
          reason === "timeout"
            ? options.timeoutErrMsg || "TIMEOUT::接口超时"
            : options.abortErrMsg || "ABORT::接口异常退出",
        ),
    );
  });
}
