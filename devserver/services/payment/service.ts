import { type Service, text } from "../../server/api.ts";

/** Where pages open the payment of an order. It shows what it was given; nothing is paid. */
export const service: Service = {
  routes: [
    {
      host: "pay.*",
      path: "/goCoinvera.htm",
      handle({ query }) {
        const lines = Object.entries(query).map(([name, value]) => `${name}: ${value}`);
        return text(`Coinvera 收银台\n\n${lines.join("\n")}`);
      },
    },
  ],
};
