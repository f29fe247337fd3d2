/** What a caller of `lib.gatx.request` passes. Keys that are not listed travel as query keys. */
export interface GatewayRequestParams {
  /** Dotted name of the API. */
  api: string;
  v?: string;
  /** Sent as its JSON text. */
  data?: object | string;
  type?: string;
  dataType?: string;
  /** Milliseconds; 20000 by default. */
  timeout?: number;
  ecode?: number | string;
  isSec?: number | string;
  needLogin?: boolean;
  sessionOption?: string;
  ttid?: string;
  ext_headers?: Record<string, unknown>;
  ext_querys?: Record<string, unknown>;
  jsonpIncPrefix?: string;
  [key: string]: unknown;
}

/** What the gateway answers. `ret` holds texts of a code and a message joined by "::". */
export interface GatewayResponse<Data = any> {
  api?: string;
  v?: string;
  ret: string[];
  data?: Data;
  /** -1 error, 0 success, 1 token expired, 2 session expired. */
  retType?: number;
  [key: string]: any;
}
