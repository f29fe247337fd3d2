import { decodeSafely, parseQuery } from "../../../src/shared/urls/query.ts";
import { asRecord } from "../../../src/shared/values/objects.ts";

export const uploadPath = "/api/v1/jssdk/upload";

/** The monitor's logs in one request: a single one in the query, or one on each line of the body. */
export function decodeUpload({ query, body }: { query: string; body: string }) {
  const lines = body ? decodeSafely(body) : (parseQuery(query).data ?? "");
  return lines.split("\n").map((line): Record<string, unknown> => {
    try {
      return asRecord(JSON.parse(line));
    } catch {
      return { unreadable: line };
    }
  });
}

/** The monitor's logs in any request: none unless it is an upload. */
export const readUpload = (request: { path: string; query: string; body: string }) =>
  request.path === uploadPath ? decodeUpload(request) : [];
