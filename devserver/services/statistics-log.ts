import { statisticsLogHost } from "../../src/shared/settings/error-reporting.ts";
import type { Service } from "../service.ts";

/** Takes the records of error reporters. A page that shows what collectors have received asks here too. */
export const service: Service = {
  hosts: [statisticsLogHost],
  handle(call, { records }) {
    if (call.url.pathname !== "/received") return records.take(call);
    const since = Number(call.url.searchParams.get("since"));
    return {
      type: "json",
      body: JSON.stringify(records.all.filter(({ time }) => time >= since)),
      headers: { "access-control-allow-origin": "*" },
      asIs: true,
    };
  },
};
