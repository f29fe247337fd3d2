import type { ExperienceMonitorName } from "../../platform/contracts/experience-statistics";
import { attempt } from "../../shared/guarded";
import { globalsByName } from "../../shared/runtime";
import { afterLoad } from "./after-load";
import { createStatistics } from "./statistics";

/** On which share of the pages each monitor runs, unless the page says otherwise. */
const defaultRates: [ExperienceMonitorName, number][] = [
  ["longTask", 0.01],
  ["tsl", 0.01],
  ["animFPS", 0.01],
  ["eventTiming", 0.01],
  ["timing", 1],
  ["invalidClick", 0.01],
  ["scrollFPS", 0.01],
];

/** Puts `ZEV` on the page, and starts its monitors once the page has loaded. */
export function installStatistics() {
  const statistics = createStatistics();
  window.ZEV = statistics;
  afterLoad(() => {
    for (const [name, defaultRate] of defaultRates) {
      const rate = globalsByName[`TES_SAMPLING_${name}`] ?? globalsByName.TES_SAMPLING ?? defaultRate;
      const isLeftToApp = name === "timing" && navigator.userAgent.includes("OrvqApp(");
      if (Math.random() < Number(rate) && !isLeftToApp) attempt(() => statistics[name]());
    }
  });
  return statistics;
}
