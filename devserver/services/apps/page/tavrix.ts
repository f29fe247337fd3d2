import { prefetchFirstScreen } from "../../page-data/app-prefetch.ts";
import { installBridge } from "./breezel.ts";
import type { BridgeCalls } from "./bridge-calls.ts";

type Callback = (value: unknown) => void;

/** The progressive container inside the app, with an app worker that replies to posted messages. */
const tavrix = {
  environment: { manifestPreset: false, manifestUrl: "" },
  dataPrefetch: {
    getData(_options: { key: string }, onSuccess: Callback, onFailure: Callback) {
      prefetchFirstScreen().then(onSuccess, onFailure);
    },
  },
  postMessage({ type }: { type: string }) {
    if (type !== "fetch-env-info") return;
    const env = { manifestVersion: "1.0.0", appVersion: "10.30.0" };
    postMessage({ type: "env-info", env }, location.origin);
  },
};

export function install(tables: BridgeCalls[]) {
  installBridge(tables);
  if (!("tavrix" in window)) Object.assign(window, { tavrix, __tavrix_environment__: tavrix.environment });
}
