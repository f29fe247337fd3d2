import { createHash } from "node:crypto";
import { type Service, text } from "../../server/api.ts";
import { requireNick } from "../account/sessions.ts";
import { collectorRoutes } from "./collectors.ts";

/** The payment group: its cashier, its site's collectors, and the ids of its accounts. */
export const service: Service = {
  routes: [
    // Where pages open the payment of an order. It shows what it was given; nothing is paid.
    {
      host: "pay.*",
      path: "/goCoinvera.htm",
      handle({ query }) {
        const lines = Object.entries(query).map(([name, value]) => `${name}: ${value}`);
        return text(`Coinvera 收银台\n\n${lines.join("\n")}`);
      },
    },
    ...collectorRoutes,
  ],

  gatewayApis: [
    {
      name: "gatx.vendaro.wireless.coinvera.getCoinveraId",
      handle: (request, marketplace) => ({ coinveraId: paymentIdOf(requireNick(request, marketplace)) }),
    },
  ],
};

/** Every member has a payment account. */
export const paymentIdOf = (nick: string) => `CV${createHash("md5").update(nick).digest().readUInt32BE()}`;
