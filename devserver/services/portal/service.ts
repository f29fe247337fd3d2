/*
 * Answers the portal's two counters, visits and cases, from one state object that the marketplace
 * keeps by its class.
 */
import { portalHost } from "../../../src/shared/settings/content-pages.ts";
import { json, type Service } from "../../server/api.ts";

export class PortalCounts {
  visits = 2_846_310;
  /** -1 while there is no count. */
  cases: number | string = 93_572;
}

export const service: Service = {
  routes: [
    {
      host: portalHost,
      path: "/platform/access",
      method: "POST",
      // Counts before it answers: from the initial value, the first visitor gets 2846311.
      handle: (_, marketplace) => json({ json: { cnt: ++marketplace.state(PortalCounts).visits } }),
    },
    {
      host: portalHost,
      path: "/platform/case",
      method: "POST",
      handle: (_, marketplace) => json({ json: { caseCnt: marketplace.state(PortalCounts).cases } }),
    },
  ],
};
