import { BottomService } from "./bottom-service";
import { defaultTimeout } from "./client-defaults";
import type { Events } from "./events";
import { type CallOptions, IOService } from "./io-service";
import { RequestService } from "./request-service";
import type { Request } from "./slot-request";

/** Up to 100 a time-out means seconds, above that milliseconds. */
export function readTimeout(timeout: unknown) {
  const time = Number.parseInt(String(timeout), 10);
  return time > 100 ? time : time * 1000 || defaultTimeout;
}

/** Sends one request and tells of its events on `listener`; gives the map from slot id to answer. */
export async function sendRequest(
  request: Request,
  config: Record<string, any>,
  api: Pick<CallOptions, "api" | "version">,
  listener: Events,
) {
  const { gatxConfig, directUseBackup, timeout } = config;
  const service = new RequestService({
    bottomService: new BottomService({
      ioService: new IOService({ jsonpScriptCORS: gatxConfig?.jsonpScriptCORS }),
    }),
    ioService: new IOService(),
    ioConfig: { timeout: readTimeout(timeout), ...api, ...gatxConfig },
    useBottomResponseAsResponse: directUseBackup,
  });
  const stop = service.forwardTo(listener);
  const { data } = await service.getResponse(request);
  stop();
  return data;
}
