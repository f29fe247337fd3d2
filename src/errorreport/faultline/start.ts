import type { Build, Feature } from "./builds";
import { reportUncaught } from "./caught-errors";
import { watchLeaving } from "./leaving";
import { readDevice } from "./moment-fields";
import { pageValues, readFields } from "./page-fields";
import { build, navigationStart, selectBuild, store } from "./page-state";
import { quietly } from "./quietly";
import { Reporter } from "./reporter";

/** All that happens while the reporter's script runs. */
export function start(used: Build) {
  selectBuild(used);
  store.timeOrigin = Math.floor(navigationStart());
  store.uniqId = createPageId();
  quietly(readDevice);
  watchLeaving();
  Object.assign(pageValues, readFields(build.pageFields));
  const features = build.features.map(quietly);
  quietly(() => install(features));
}

/** A page may load several copies; the first one stays in charge. */
function install(features: ReturnType<Feature>[]) {
  const page = window as any;
  const existing = page.Faultline2;
  if (existing && (existing.version || existing._config)) return;
  const { faultline2 } = page.g_config || {};
  const reporter = new Reporter(faultline2 || {});
  page.Faultline2 = reporter;
  // What scripts had to report before this one arrived.
  if (Array.isArray(existing)) for (const record of existing) reporter.push(record);
  for (const goOn of features) if (goOn) quietly(() => goOn(reporter));
  reportUncaught(reporter);
}

/** 32 characters that tell one visit of a page from all others. */
function createPageId() {
  let id = `j${Date.now().toString(32)}`;
  while (id.length < 32) id += Math.random().toString(32).slice(2);
  return id.slice(0, 32);
}
