/** Asks this machine, which does what the app would do by itself. Fails when it can't. */
export async function askServer<Answer = any>(what: string, data: unknown = {}): Promise<Answer> {
  const response = await fetch(`/-/container/${what}`, { method: "POST", body: JSON.stringify(data) });
  if (!response.ok) throw new Error(`the app can't do that: ${response.status}`);
  return response.json();
}

export interface GatewayCallParams {
  api: string;
  v?: string;
  data?: unknown;
  /** What the gateway would get as query keys. */
  params?: object;
}

/** A gateway request that the app sends for the page. */
export const askGateway = ({ api, v = "1.0", data, params }: GatewayCallParams) =>
  askServer(`gateway/${api}`, { api, v, data: JSON.stringify(data ?? {}), params });

export const isSuccess = ({ ret }: { ret: string[] }) => ret[0]!.startsWith("SUCCESS::");
