import { prefetchFirstScreen } from "../../page-data/app-prefetch.ts";
import { installBridge } from "./breezel.ts";
import type { BridgeCalls } from "./bridge-calls.ts";

type Callback = (value: unknown) => void;

const headStartMs = 40;

/** The progressive container inside the app, with an app worker that replies to posted messages. */
const tavrix = {
  environment: { manifestPreset: false, manifestUrl: "" },
  config: { bundleUrl: location.href },
  dataPrefetch: {
    getData(_options: { key: string }, onSuccess: Callback, onFailure: Callback) {
      prefetchFirstScreen().then(onSuccess, onFailure);
    },
  },
  performance: {
    /** The container begins to open a page a little before its navigation starts. */
    report({ navigationStartTimestamp = 0 }: Record<string, number>, onResponse: Callback) {
      setTimeout(onResponse, 0, {
        ret: "HY_SUCCESS",
        startTimestamp: navigationStartTimestamp - headStartMs,
      });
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
