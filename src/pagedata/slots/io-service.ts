import { requestJsonp } from "../../shared/jsonp";
import { callGateway } from "./gateway-call";

export type IOType = "http" | "gatx" | "rpvq";

/** What a call needs; further members are options of the gateway. */
export interface CallOptions {
  params?: Record<string, any>;
  timeout?: number;
  dataType?: string;
  /** Gateway: the API's name and version. */
  api?: string;
  version?: string;
  /** File: its address and the function that it calls. */
  url?: string;
  callback?: string;
  jsonpScriptCORS?: boolean;
  [option: string]: any;
}

/** How the client reaches the world: through the gateway, or by a file that calls a function. */
export class IOService {
  constructor(private appendHttpIOConfig: Partial<CallOptions> = {}) {}

  doIO(type: IOType, config: CallOptions): Promise<any> {
    return type === "gatx" ? callGateway(config) : fetchFile({ ...config, ...this.appendHttpIOConfig });
  }
}

async function fetchFile({ url = "", callback = "", timeout = 5000, jsonpScriptCORS }: CallOptions) {
  const address = `${url}${url.includes("?") ? "&" : "?"}`;
  try {
    return await requestJsonp(`${address}callback=${callback}`, callback, {
      timeoutMs: timeout,
      crossorigin: jsonpScriptCORS,
    });
  } catch (reason) {
    throw new Error(`JSONP request to ${address} ${reason === "timeout" ? "timed out" : "error"}`);
  }
}
