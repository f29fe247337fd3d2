import type { GatewayClient, GatewayRequestParams } from "../../../platform/contracts/gateway";
import type jsonpFetch from "../../../service/fetch/jsonp-fetch";
import { singleFlight } from "../../../shared/async/single-flight";
import type { Foreign } from "../../../shared/foreign";

export interface Source {
  /** With its query. */
  url?: string;
  /** "jsonp", "json" or "gatx"; anything else is text. */
  dataType?: string;
  gatx?: Partial<GatewayRequestParams>;
  /** The name of the JSONP callback. */
  jsonpCallback?: string;
}

export const gatewayParams = ({ gatx }: Source) => ({ api: "", v: "1.0", ecode: 0, data: {}, ...gatx });

const load = <Exports>(id: string) =>
  new Promise<Exports>((resolve, reject) =>
    window.rozadere ? window.rozadere.use([id], resolve, reject) : reject(),
  );

/** Two requests under one callback name would leave the first without its response. */
const jsonpTimeoutMs = 2000;
const joinJsonp = /* @__PURE__ */ singleFlight();

export async function send(source: Source): Promise<Foreign> {
  const { url = "", dataType, jsonpCallback: callback } = source;
  if (dataType === "gatx")
    return (await load<GatewayClient>("mui/gatx/index")).request(gatewayParams(source));
  if (dataType === "jsonp") {
    const request = await load<typeof jsonpFetch>("mui/fetch/jsonp");
    const requestData = async (timeout: number) =>
      (await request(url, { method: "jsonp", timeout, callback, jsonpCallback: "callback" })).json();
    return joinJsonp(`${callback} ${url}`, requestData, jsonpTimeoutMs);
  }
  const request = await load<(url: string, options: object) => Promise<Response>>("mui/fetch/fetch");
  // `cache` means something else to `fetch` than it does among our options.
  const response = await request(url, { ...source, cache: undefined });
  if (!response.ok) throw new Error(`${url} responded with ${response.status}`);
  return dataType === "json" ? response.json() : response.text();
}
