import { asArray, asRecord } from "../../shared/values/objects";
import type { Build, Feature } from "./build";
import { requestDeviceInfo } from "./container/device-info";
import { quietly } from "./core/debug";
import { selectBuild } from "./core/page-state";
import { reportUncaught } from "./errors/uncaught-errors";
import { Reporter } from "./reporter/reporter";

/** All that happens while the reporter's script runs. */
export function start(build: Build) {
  // The page's next scripts may be in the same combo file: nothing may stop them.
  quietly(() => {
    selectBuild(build);
    Object.assign(Reporter.prototype, ...build.operations);
    guardMethods(Reporter.prototype);
    requestDeviceInfo(build.deviceQueries);
    install(build.features.map(quietly));
  });
}

/** Pages report in the midst of their own work, and may pass anything. */
function guardMethods(methods: object) {
  for (const name of Object.getOwnPropertyNames(methods)) {
    const method = asRecord(methods)[name];
    if (typeof method !== "function" || name === "constructor" || name === "watch") continue;
    asRecord(methods)[name] = function (...args: unknown[]) {
      return quietly(() => method.apply(this, args));
    };
  }
}

/** A page may load several copies; the first one stays in charge. */
function install(features: ReturnType<Feature>[]) {
  const existing = window.Faultline2;
  if (existing?.version || existing?._config) return;
  const reporter = new Reporter(asRecord(window.g_config?.faultline2));
  window.Faultline2 = reporter;
  // What scripts had to report before this one arrived.
  for (const record of asArray(existing)) reporter.push(record);
  for (const attach of features) if (attach) quietly(() => attach(reporter));
  reportUncaught(reporter);
}
