import { portSuffix } from "../../../src/shared/settings/url-parts.ts";
import { type BridgeCalls, bridgeFailure, logCall } from "../apps/page/bridge-calls.ts";
import { orderHost, orderPath } from "../items/links.ts";

/** What the page has sent the app about the order. */
let order: Record<string, unknown> | undefined;
let reported: unknown;

/** The app's own item page. Its order sheet is played by the mall's order page. */
export const bridgeCalls: BridgeCalls = {
  app: {
    "Page_Detail.addParams"(params, name) {
      order = params;
      reported = logCall(params, name);
    },
    async "Page_Detail.doConfirm"() {
      if (!order) throw bridgeFailure("HY_PARAM_ERR", "there is no order to confirm");
      const fields = Object.entries(order).flatMap(([name, value]) => (value ? [[name, String(value)]] : []));
      await reported;
      location.assign(`//${orderHost}${portSuffix}${orderPath}?${new URLSearchParams(fields)}`);
    },
  },
};
