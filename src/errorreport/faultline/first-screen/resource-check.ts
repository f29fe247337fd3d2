import { whenLoaded } from "../../../shared/async/page-ready";
import { paintTime } from "../../../shared/reporting/buffered-observers";
import { navigationEntry } from "../../../shared/reporting/navigation-timings";
import { now } from "../core/clock";
import { backgroundImage, createScreenBox, type NodeCache } from "./screen-box";
import type { DetectorState } from "./state";

export interface ResourceCheck {
  /** When the last style sheet or image had arrived that the server had put on the first screen. */
  ssrTime: number;
  ssrLastImg?: Element;
  /** When the background images of the first screen had arrived, and the last of them. */
  bgImgRecord: Record<string, number>;
  bgImgMaxTime: number;
  fcp: number;
  fp: number;
}

/** Counted from navigation start. */
const loadTimeoutMs = 30_000;

/** Calls back once, when the page has loaded. Whoever can't wait for that calls the returned function. */
export function checkResources(urls: string[], state: DetectorState, onDone: (check: ResourceCheck) => void) {
  let pending: typeof onDone | undefined = onDone;
  const finish = () => {
    // Released at once: the callback holds on to elements.
    const callback = pending;
    pending = undefined;
    callback?.(readResources(urls, state));
  };
  setTimeout(finish, loadTimeoutMs - now());
  whenLoaded(finish);
  return finish;
}

function loadStart() {
  const entry = navigationEntry();
  if (entry) return entry.loadEventStart;
  const { loadEventStart, navigationStart } = performance.timing;
  return loadEventStart - navigationStart;
}

const withoutScheme = (url: string) => url.replace(/^https?:/, "");

function readResources(urls: string[], state: DetectorState): ResourceCheck {
  const { minSize } = state.geometry;
  const load = loadStart();
  const ends: Record<string, number> = {};
  const fcp = paintTime("first-contentful-paint") || -1;
  const fp = paintTime("first-paint") || -1;
  let latest = 0;
  let ssrLastImg: Element | undefined;
  for (const { name, startTime, duration } of performance.getEntries()) {
    const end = startTime + duration;
    if (/\.css$/i.test(name)) latest = Math.max(latest, end);
    else ends[withoutScheme(name)] = end;
  }

  const bgImgRecord: Record<string, number> = {};
  let bgImgMaxTime = 0;
  for (const url of urls.map(withoutScheme)) {
    const end = ends[url];
    if (!end) continue;
    bgImgRecord[url] = end;
    bgImgMaxTime = Math.max(bgImgMaxTime, end);
  }

  const cache: NodeCache = new Map();
  for (const element of document.querySelectorAll<HTMLImageElement>('img,[style*="url("]')) {
    const url = element.currentSrc || backgroundImage(getComputedStyle(element));
    const end = ends[withoutScheme(url)] ?? 0;
    // Only what came with the page itself, and later than all before, can change the result.
    const box = end > latest && end <= load && createScreenBox(element, cache, state);
    if (box && !box.isCutoff && box.width > minSize && box.height > minSize) {
      latest = end;
      ssrLastImg = element;
    }
  }
  return { ssrTime: Math.max(latest, fcp, fp), ssrLastImg, bgImgRecord, bgImgMaxTime, fcp, fp };
}
