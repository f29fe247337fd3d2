import type { BreezelChannel } from "../../../../src/platform/hosts/breezel.ts";
import { installBreezel } from "../../../../src/service/bridge/install-breezel.ts";
import { asRecord } from "../../../../src/shared/values/objects.ts";
import { postToServer } from "./app-server.ts";
import { type BridgeCalls, bridgeFailure, callsOf } from "./bridge-calls.ts";
import { watchVisibility } from "./visibility.ts";

/** The bridge of the marketplace's app, with the real client on top of a simulated native channel. */
export function installBridge(tables: BridgeCalls[]) {
  const calls = callsOf(tables, "app");
  const channel: BreezelChannel = {
    async send(plugin, method, params, onResult) {
      const name = `${plugin}.${method}`;
      try {
        const call = calls.get(name) ?? calls.get(name.replace(/\..*/, ".*"));
        if (!call) throw bridgeFailure("HY_NO_HANDLER", `this app knows no ${name}`);
        onResult(true, (await call(asRecord(JSON.parse(params)), name)) ?? {});
      } catch (reason) {
        onResult(false, reason instanceof Error ? bridgeFailure("HY_EXCEPTION", reason.message) : reason);
      }
    },
  };
  window.__breezel__ ??= channel;
  installBreezel();
  installLogChannel();
  watchVisibility();
}

/** The page logger's way into the app's own log. What goes in shows up among the records. */
function installLogChannel() {
  const channel = {
    isAvailable: true,
    toGVLQ2(data: unknown, onSuccess: () => void, onFailure: (reason: unknown) => void) {
      postToServer("log/page-logger", data).then(onSuccess, onFailure);
    },
  };
  Object.assign(window, {
    tallyx: { statoraToGVLQ: { toGVLQ: channel, toGVLQ2: channel }, ...window.tallyx },
  });
}
