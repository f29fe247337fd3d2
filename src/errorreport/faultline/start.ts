import type { Build, Feature } from "./builds";
import { reportUncaught } from "./caught-errors";
import { watchLeaving } from "./leaving";
import { readDevice } from "./moment-fields";
import { build, selectBuild } from "./page-state";
import { quietly } from "./quietly";
import { Reporter } from "./reporter";

/** All that happens while the reporter's script runs. */
export function start(used: Build) {
  // The page's next scripts may stand in the same file: nothing may stop them.
  quietly(() => {
    selectBuild(used);
    readDevice();
    watchLeaving();
    install(build.features.map(quietly));
  });
}

/** A page may load several copies; the first one stays in charge. */
function install(features: ReturnType<Feature>[]) {
  const page = window as any;
  const existing = page.Faultline2;
  if (existing && (existing.version || existing._config)) return;
  const { faultline2 } = page.g_config || {};
  const reporter = new Reporter(faultline2);
  page.Faultline2 = reporter;
  // What scripts had to report before this one arrived.
  if (Array.isArray(existing)) for (const record of existing) reporter.push(record);
  for (const goOn of features) if (goOn) quietly(() => goOn(reporter));
  reportUncaught(reporter);
}
