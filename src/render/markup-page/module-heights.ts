/*
 * Measures the modules of the page in two delayed passes and records one height for each module
 * id. Both passes share the set of ids and the running total, which decides whether the second
 * pass is needed and where it ends.
 */
import { delay } from "../../shared/async/with-timeout";
import { isIos } from "../core/lifecycle/device-rules";

const firstPassDelayMs = 200;
const secondPassDelayMs = 1500;
const screensToMeasure = 1.8;
const defaultViewportHeightPx = 667;
const heightStep = 10;

/** Logs how high the first modules are; from this the service learns how many make a first screen. */
export async function reportModuleHeights() {
  const root = document.documentElement;
  const viewportHeight = root.getBoundingClientRect().height || root.clientHeight || defaultViewportHeightPx;
  const maxHeight = viewportHeight * screensToMeasure;
  // Queried anew for each pass, so the second also finds modules added since the first.
  const modules = () => document.querySelectorAll(".vyxa-scrollview-webcontainer div.mui-mosaiko-module");
  const measured = new Set<string>();
  let totalHeight = 0;

  function report(module: Element) {
    const height = heightOf(module);
    // A height that rounds to 0 doesn't mark the module as measured, so the second pass can still
    // record it.
    if (height < heightStep || !module.id || measured.has(module.id)) return;
    measured.add(module.id);
    totalHeight += height;
    const gokey = `uuid=[${module.id}]&height=[${height}]&os=[${isIos() ? "iOS" : "android"}]`;
    window.tallyx?.record?.("/arkf2e.module.height", "OTHER", gokey, "GET");
  }

  await delay(firstPassDelayMs);
  for (const module of modules()) report(module);
  await delay(secondPassDelayMs);
  if (totalHeight >= maxHeight) return;
  // With a viewport of 667 the limit is 1200.6: at a total of 1190 one more module is recorded, at
  // 1210 none.
  for (const module of modules()) if (totalHeight <= maxHeight) report(module);
}

function heightOf(module: Element) {
  const heightPx = Math.floor(module.clientHeight || module.getBoundingClientRect().height);
  const remUnit = window.__global_rem_unit__;
  // With a rem unit of 1, 333 px become 166.5 and round to 170.
  return Math.round((remUnit ? heightPx / (2 * remUnit) : heightPx) / heightStep) * heightStep;
}
