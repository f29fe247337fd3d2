import type { UnknownRecord } from "../../../shared/values/objects";
import { fetchFile } from "./file-transports";
import { callGateway } from "./gateway-call";

type IOType = "http" | "gatx" | "rpvq";

/** Further members are options of the gateway client. */
export interface IOOptions {
  params?: UnknownRecord;
  /** Milliseconds. */
  timeout?: number;
  dataType?: string;
  /** For the gateway: the API's name and version. */
  api?: string;
  version?: string;
  /** For JSONP: the file's URL and the name of the function that it calls. */
  url?: string;
  callback?: string;
  jsonpScriptCORS?: boolean;
  [option: string]: unknown;
}

/** The client's transports: the gateway, and JSONP. */
export class IOService {
  constructor(private appendHttpIOConfig: IOOptions = {}) {}

  doIO(type: IOType, config: IOOptions): Promise<unknown> {
    return type === "gatx" ? callGateway(config) : fetchFile({ ...config, ...this.appendHttpIOConfig });
  }
}
