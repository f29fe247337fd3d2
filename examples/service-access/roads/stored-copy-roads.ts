/*
 * Shows a request whose gateway answers with status 500. The road loads the component's gateway,
 * hangs a logging step into the page's shared middlewares, sets the fault and sends; afterwards it
 * takes both back.
 */
import type { WrapperParams } from "../../../src/service/wrappers/gateway-call";
import { watch } from "./gateway-roads";
import { type Road, setFault } from "./road";

interface ComponentGateway {
  request(params: WrapperParams): Promise<unknown>;
}

/**
 * The loader works with a callback only and gets no error callback here, so a failed load leaves
 * the road waiting.
 */
const load = () =>
  new Promise<ComponentGateway>((resolve) => {
    (window as any).require(["@orvq/pcom-gatx/index"], resolve);
  });

export const storedCopyRoads: Road[] = [
  {
    title: "Stored copy",
    about: "The gateway is down; the caller gets the copy that the content network keeps.",
    async run(tell) {
      const { request } = await load();
      const where = "/h5/gatx.common.gettimestamp";
      const step = watch(tell);
      const { middlewares } = window.lib!.gatx!;
      middlewares.push(step);
      await setFault(where, { answer: { status: 500 } });
      try {
        const params = { api: "gatx.common.getTimestamp", v: "1.0", preventFallback: false };
        return JSON.stringify(await request(params));
      } finally {
        // The list belongs to the whole page: a step left in it would go on writing later requests
        // into this road's steps. It is found by identity, hence the constant.
        middlewares.splice(middlewares.indexOf(step), 1);
        await setFault(where);
      }
    },
  },
];
