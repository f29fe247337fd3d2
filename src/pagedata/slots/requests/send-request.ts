/*
 * Builds a new `RequestService` for each call, connects its events to the caller's listener for as
 * long as the request runs, and returns the finished map.
 */
import { defaultTimeoutMs } from "../client-defaults";
import type { ClientOptions } from "../client-options";
import type { Events } from "../events";
import { readTimeoutMs } from "../page-helpers";
import { BottomService } from "./bottom-service";
import { type IOOptions, IOService } from "./io-service";
import { RequestService } from "./request-service";
import type { Request } from "./slot-request";

/** Sends one request and forwards its events to `listener`; resolves to the map from slot id to response. */
export async function sendRequest(
  request: Request,
  config: ClientOptions,
  api: Pick<IOOptions, "api" | "version">,
  listener: Events,
) {
  const { gatxConfig, directUseBackup, timeout } = config;
  // `gatxConfig` is spread last into `ioConfig`, so its `timeout`, `api` or `version` win over the
  // values before it.
  const service = new RequestService({
    bottomService: new BottomService({
      ioService: new IOService({ jsonpScriptCORS: gatxConfig?.jsonpScriptCORS }),
    }),
    ioService: new IOService(),
    ioConfig: { timeout: readTimeoutMs(timeout) || defaultTimeoutMs, ...api, ...gatxConfig },
    useBottomResponseAsResponse: directUseBackup,
  });
  // Forwarding must start before `getResponse`, or events emitted during the request would miss
  // the listener.
  const stop = service.forwardTo(listener);
  const { data } = await service.getResponse(request);
  stop();
  return data;
}
