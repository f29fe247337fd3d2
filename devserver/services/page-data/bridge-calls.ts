/*
 * Answers two of the app's prefetch calls with the page's first screen, one as an object and the
 * other as JSON text.
 */
import { asRecord } from "../../../src/shared/values/objects.ts";
import type { BridgeCalls } from "../apps/page/bridge-calls.ts";
import { prefetchFirstScreen } from "./app-prefetch.ts";

export const bridgeCalls: BridgeCalls = {
  app: {
    "Prefetch.getData": () => prefetchFirstScreen(),
    async "TurboWeb.getPreFetchData"({ data }) {
      // A failure becomes "{}" here, while "Prefetch.getData" passes it on.
      const response = await prefetchFirstScreen(asRecord(data)).catch(() => ({}));
      return { preFetchData: JSON.stringify(response) };
    },
  },
};
