import type { Service } from "../service.ts";

/** Where pages open the payment of an order. Nothing is paid here. */
export const service: Service = {
  hosts: ["*"],
  handle({ url }) {
    if (!url.hostname.startsWith("pay.") || url.pathname !== "/goCoinvera.htm") return undefined;
    return {
      type: "text",
      body: `Coinvera 收银台\n\n${[...url.searchParams].map((pair) => pair.join(": ")).join("\n")}`,
    };
  },
};
