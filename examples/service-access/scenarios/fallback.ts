/*
 * Shows what a caller gets while the gateway answers with status 500. The scenario loads the
 * component's gateway, adds a logging step to the page's shared middlewares, sets the fault and
 * sends one request.
 */
import type { WrapperParams } from "../../../src/service/api";
import { watch } from "./gateway";
import { type Scenario, setFault } from "./scenario";

interface ComponentGateway {
  request(params: WrapperParams): Promise<unknown>;
}

const load = () =>
  new Promise<ComponentGateway>((resolve) => {
    window.require!(["@orvq/pcom-gatx/index"], resolve);
  });

export const fallbackScenarios: Scenario[] = [
  {
    title: "Fallback file",
    about: "The gateway is down; the caller gets the copy that the CDN holds.",
    async run(log) {
      const { request } = await load();
      // In lower case, like the addresses that gatewayScenario makes from an API's name.
      const where = "/h5/gatx.common.gettimestamp";
      const step = watch(log);
      const { middlewares } = window.lib!.gatx!;
      middlewares.push(step);
      await setFault(where, { response: { status: 500 } });
      try {
        const params = { api: "gatx.common.getTimestamp", v: "1.0", preventFallback: false };
        return JSON.stringify(await request(params));
      } finally {
        // Both clean-ups run even if the request fails. Otherwise this step would log later
        // requests here, and the gateway would stay broken for the other scenarios.
        middlewares.splice(middlewares.indexOf(step), 1);
        await setFault(where);
      }
    },
  },
];
