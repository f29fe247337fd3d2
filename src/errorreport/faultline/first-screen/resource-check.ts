import { whenLoaded } from "../../../shared/page-ready";
import { paintTime } from "../../../shared/reporting/buffered-observers";
import { now } from "../page-state";
import { backgroundImage, createScreenBox, leastSize, type Pass } from "./screen-box";

export interface ResourceCheck {
  /** When the last style sheet or picture had arrived that the server had put on the first screen. */
  ssrTime: number;
  ssrLastImg?: Element;
  /** When the background pictures of the first screen had arrived, and the last of them. */
  bgImgRecord: Record<string, number>;
  bgImgMaxTime: number;
  fcp: number;
  fp: number;
}

const longestWait = 30_000;

/** Answers once, when the page has loaded. Whoever can't wait for that calls the returned function. */
export function checkResources(addresses: string[], answer?: (check: ResourceCheck) => void) {
  const finish = () => {
    // Let go of at once: it holds on to elements.
    const tell = answer;
    answer = undefined;
    if (tell) tell(readResources(addresses));
  };
  setTimeout(finish, longestWait - now());
  whenLoaded(finish);
  return finish;
}

function loadStart() {
  const [entry] = performance.getEntriesByType("navigation") as PerformanceNavigationTiming[];
  if (entry) return entry.loadEventStart;
  const { loadEventStart, navigationStart } = performance.timing;
  return loadEventStart - navigationStart;
}

const withoutScheme = (address: string) => address.replace(/^https?:/, "");

function readResources(addresses: string[]): ResourceCheck {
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
  for (const address of addresses.map(withoutScheme)) {
    const end = ends[address];
    if (!end) continue;
    bgImgRecord[address] = end;
    bgImgMaxTime = Math.max(bgImgMaxTime, end);
  }

  const pass: Pass = new Map();
  for (const element of document.querySelectorAll<HTMLImageElement>('img,[style*="url("]')) {
    const address = element.currentSrc || backgroundImage(getComputedStyle(element));
    const end = ends[withoutScheme(address)]!;
    // Only what came with the page itself, and later than all before, can change the answer.
    const box = end > latest && end <= load && createScreenBox(element, pass);
    if (box && !box.isCutoff && box.width > leastSize && box.height > leastSize) {
      latest = end;
      ssrLastImg = element;
    }
  }
  return { ssrTime: Math.max(latest, fcp, fp), ssrLastImg, bgImgRecord, bgImgMaxTime, fcp, fp };
}
