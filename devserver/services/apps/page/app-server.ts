import type { GatewayResponse } from "../../gateway/call-api.ts";

/** The browser's own, from before the page's monitors watch it: a real app's calls are no requests of the page. */
const { fetch } = globalThis;

/** Posts to `/-/container/<path>`, where the dev server does what a real app would do natively. */
export async function postToServer<Result = unknown>(path: string, data: unknown = {}): Promise<Result> {
  const response = await fetch(`/-/container/${path}`, { method: "POST", body: JSON.stringify(data) });
  if (!response.ok) throw new Error(`the app can't do that: ${response.status}`);
  return response.json();
}

/** A gateway request that the app sends for the page. The server checks the values. */
export const callGateway = ({ api, ...request }: Partial<Record<"api" | "v" | "data" | "query", unknown>>) =>
  postToServer<GatewayResponse>(`gateway/${api}`, request);

export const isSuccess = ({ ret }: GatewayResponse) => ret[0].startsWith("SUCCESS::");
