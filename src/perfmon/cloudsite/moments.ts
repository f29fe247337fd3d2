// The moments at which a first screen can count as complete, in milliseconds of the page clock.
import { withTimeout } from "../../shared/async/with-timeout";
import { isPagorinNewVersion } from "./page";

const maxWaitMs = 15_000;
const moduleSelector = ".nimbrel-module[data-id]";
const topBarName = "@orvq/pgrmod-ace-homepage-2020-topbar";

export const now = () => Math.round(performance.now() * 100) / 100;

interface Observer {
  disconnect(): void;
}

/** The moment at which `watch` calls `arrive`. The observers that it adds to the list end with the wait. */
async function waitFor(timeoutMessage: string, watch: (arrive: () => void, observers: Observer[]) => void) {
  const observers: Observer[] = [];
  const moment = new Promise<number>((resolve) => watch(() => resolve(now()), observers));
  try {
    return await withTimeout(moment, maxWaitMs, () => Promise.reject(new Error(timeoutMessage)));
  } finally {
    for (const observer of observers) observer.disconnect();
  }
}

/** When an element of that selector is first in the document. */
export const getMarkReportTime = (selector: string) =>
  waitFor("标记上报等待超时", (arrive, observers) => {
    const look = () => {
      if (document.querySelector(selector)) arrive();
    };
    look();
    const changes = new MutationObserver(look);
    changes.observe(document.body, { childList: true, subtree: true });
    observers.push(changes);
  });

let moduleMoment: Promise<number> | undefined;

/** When a module is first rendered within the viewport. All callers share one wait. */
export function getFirstScreenModuleReadyTime() {
  moduleMoment ??= waitFor("Pagorin首屏模块执行等待超时", watchModules).catch((error) => {
    throw new Error(`getFirstScreenModuleReadyTime：${error}`);
  });
  return moduleMoment;
}

/** A failure is left to whoever asks for the moment. */
export function startFirstScreenModuleReadyWatch() {
  getFirstScreenModuleReadyTime().catch(() => {});
}

const isTopBar = (module: Element) => module.getAttribute("data-module-name")?.includes(topBarName);

function watchModules(arrive: () => void, observers: Observer[]) {
  const readiness = isPagorinNewVersion() ? "data-loaded" : "data-has-render";
  const containers = Array.from(document.querySelectorAll(moduleSelector));
  if (!containers.length) throw new Error(`页面没有找到模块 ${moduleSelector}`);
  const modules = containers.filter((module) => !isTopBar(module));
  const isReady = (module: Element) => module.getAttribute(readiness) === "true";
  if (document.querySelector("[data-kalvo-module]") || modules.some(isReady)) return arrive();

  for (const module of modules) {
    // Each module has one chance: one that is rendered outside the viewport never counts.
    const visibility = new IntersectionObserver(([entry]) => {
      if (entry?.intersectionRatio) arrive();
      visibility.disconnect();
      changes.disconnect();
    });
    const changes = new MutationObserver(() => visibility.observe(module));
    changes.observe(module, { attributes: true, attributeFilter: [readiness] });
    observers.push(visibility, changes);
  }
}
