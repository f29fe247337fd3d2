import type { GatewayApi } from "../api.ts";

export interface Timestamp {
  /** Milliseconds, as text. */
  t: string;
}

/** The server's time. */
export const api: GatewayApi<object, Timestamp> = {
  name: "gatx.common.getTimestamp",
  answer: () => ({ t: String(Date.now()) }),
};
