import type { Service } from "../service.ts";

/**
 * Lets a page ask for trouble with a service: it posts `{where, fault}` to this path on its own host, as a
 * test would call `marketplace.faults.set`.
 */
export const service: Service = {
  hosts: ["*"],
  handle({ url, method, body }, { faults }) {
    if (url.pathname !== "/-/faults" || method !== "POST") return undefined;
    const { where, fault } = JSON.parse(body);
    faults.set(where, fault ?? undefined);
    return { type: "json", body: "{}" };
  },
};
