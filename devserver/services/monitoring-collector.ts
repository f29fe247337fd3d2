import { decodeSafely, parseQuery } from "../../src/shared/query.ts";
import {
  monitoringConfigurationSign,
  monitoringHosts,
  monitoringUploadSign,
} from "../../src/shared/settings/monitoring.ts";
import type { CollectorRecord } from "../records.ts";
import type { Answer, Service } from "../service.ts";

const uploads = "/api/v1/jssdk/upload";

/** Takes the records of page monitors, and tells monitors which share of them it wants. */
export const service: Service = {
  hosts: Object.values(monitoringHosts),
  handle(call, { records }) {
    const { pathname, searchParams } = call.url;
    const { sign } = parseQuery(searchParams.get("obsly-header") ?? "");
    switch (pathname) {
      case "/api/v1/jconfig":
        return sign === monitoringConfigurationSign ? json({ code: 0, config: wantedShares }) : refused;
      case uploads:
        return sign === monitoringUploadSign ? records.take(call) : refused;
    }
    return undefined;
  },
};

const wantedShares = [
  {
    sdkver: ["2.0.0", "2.9.99"],
    common: { sampleRate: 1 },
    config: [{ type: "jssdkidx", sampleRate: "100%", category_rate: { 1000: 0.05 } }],
  },
];

const json = (value: unknown): Answer => ({
  type: "json",
  body: JSON.stringify(value),
  headers: { "access-control-allow-origin": "*" },
});

const refused: Answer = {
  ...json({ code: 403, msg: "The header is missing or has the wrong sign." }),
  status: 403,
};

/** The monitor's records in one request: a single one in the address, or one on each line of the body. */
export function readUpload({ path, query, body }: Pick<CollectorRecord, "path" | "query" | "body">) {
  if (path !== uploads) return [];
  const lines = body ? decodeSafely(body) : (parseQuery(query).data ?? "");
  return lines.split("\n").map((line): Record<string, unknown> => {
    try {
      return JSON.parse(line);
    } catch {
      return { unreadable: line };
    }
  });
}
