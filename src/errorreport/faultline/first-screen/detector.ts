/*
 * Decides when a page has painted its first screen and tells listeners the time. Installing makes
 * a frame of the images already there, and each later burst of additions is examined for another.
 * Frames with content and image loads both lead to update, which restarts the idle timer and looks
 * for a settled page. Every way to stop goes through end, which picks the frames that count and
 * hands their background images to checkResources, whose callback builds the result and announces
 * it. The phase moves only from ready to watching to ended, so install and end take effect once.
 */
import { whenParsed } from "../../../shared/async/page-ready";
import { paintTime } from "../../../shared/reporting/buffered-observers";
import { countedPath } from "../../../shared/reporting/element-paths";
import { now } from "../core/clock";
import { quietly } from "../core/debug";
import { build } from "../core/page-state";
import { watchAdditions } from "./additions";
import { debug, isDebug, showTimeBox } from "./debug";
import { endIfSettled, type Frame, makeFrame, validFrames } from "./frames";
import { followImage } from "./image-loads";
import { findMeaningful } from "./meaningful-elements";
import { checkResources, type ResourceCheck } from "./resource-check";
import { createScreenBox, type NodeCache } from "./screen-box";
import { createState, ignoreAttribute, isMarked } from "./state";

/**
 * A touchstart is reported as mousedown too; tail and sum_area come from endIfSettled, force from
 * forceStop.
 */
type EndType = "idle" | "timeout" | "tail" | "sum_area" | "mousedown" | "force";

/** When the page had painted its first screen, and how that was found. Times are since navigation start. */
export interface FirstScreen extends ResourceCheck {
  endType: EndType;
  /** In epoch milliseconds. */
  timestamp: number;
  cost: number;
  domSize?: number;
  validFrames: Frame[];
  haveIgnoreAttr: boolean;
  /** The path of the image that loaded last. */
  lastImg: string;
  /** How long it took to look at the page. */
  execCost?: number;
  version?: string;
}

/** What sets the detector of one build apart. */
export interface DetectorBuild {
  /** Its date. */
  version: string;
  /** Its result has `execCost` and `version`. */
  describesItself?: true;
}

declare global {
  interface Window {
    _FWLZ_FSP?: Detector;
  }
  interface WindowEventMap {
    "faultline.fsp": CustomEvent<FirstScreen>;
  }
}

type Listener = (result: FirstScreen) => void;

/** Pages know it by these names. */
export interface Detector {
  version: string;
  listeners: Listener[];
  on(listener: Listener): void;
  un(listener: Listener): void;
  install(): void;
  lazy(): void;
  forceStop(): void;
  _fn(result: FirstScreen): void;
  getFrames(): Frame[];
  getIgnoreNodes(): Element[];
  getXPATH(element: Element | null): string;
}

const timeoutMs = 30_000;
const idleTimeoutMs = 3000;
/** Input that comes sooner after the first contentful paint was not a reaction to it. */
const minInputDelayMs = 200;
/**
 * Fewer frames can't settle: a tail takes one box and three repaints of it, and sum_area at least
 * five frames, as each adds at most 1 and the sum must exceed 4.
 */
const minFramesToSettle = 4;
const inputTypes = ["mousedown", "touchstart"];

/** One a page, whichever copy of the reporter came first; later copies get its result. */
export function registerDetector(detectorBuild: DetectorBuild) {
  const first = window._FWLZ_FSP;
  const detector = createDetector(detectorBuild, !first);
  // A later copy starts out ended, so its install does nothing. It shares the first one's listener
  // array and stop function, while its own getFrames stays empty.
  if (first) Object.assign(detector, { listeners: first.listeners, forceStop: first.forceStop });
  else window._FWLZ_FSP = detector;
  return detector;
}

function createDetector({ version, describesItself }: DetectorBuild, isFirst: boolean): Detector {
  const page = createState();
  let phase: "ready" | "watching" | "ended" = isFirst ? "ready" : "ended";
  /** They end what is watched meanwhile. */
  const stopFunctions: (() => void)[] = [];
  let idleTimer: ReturnType<typeof setTimeout>;
  let execCost = 0;
  let finishCheck = () => {};

  function install() {
    if (phase !== "ready") return;
    phase = "watching";
    const { body, documentElement: root } = document;
    for (const element of document.querySelectorAll(`[${ignoreAttribute}]`)) page.ignored.add(element);
    // The observer reports only later additions, so images already present make the first frame. A
    // script in the head may find no body yet.
    if (body) addFrame(body.querySelectorAll("img"));
    stopFunctions.push(watchAdditions(page, addFrame));
    whenParsed(() => {
      if (isDebug()) showTimeBox();
      // These stay registered after the end, when the phase check in end makes them harmless.
      // Capturing at the root also sees input whose propagation is stopped further down.
      for (const type of inputTypes)
        root.addEventListener(type, endByInput, { capture: true, passive: true });
    });
    setTimeout(end, timeoutMs, "timeout");
  }

  const endByInput = () => end("mousedown");

  function addFrame(elements: Iterable<Element>) {
    if (phase !== "watching") return;
    const startedAt = now();
    const frame = makeFrame(elements, page);
    // An empty frame doesn't restart the idle timer, so a page that yields no other kind ends by
    // timeout, input or force.
    if (!frame.count) return;
    page.frames.push(frame);
    execCost += now() - startedAt;
    for (const element of frame.elements) {
      if (element instanceof HTMLImageElement) {
        frame.wait++;
        stopFunctions.push(followImage(element, frame, page.geometry, update));
      } else if (element instanceof HTMLVideoElement && element.poster) frame.bgImg.push(element.poster);
    }
    debug("frame", frame);
    update();
  }

  function update() {
    clearTimeout(idleTimer);
    idleTimer = setTimeout(end, idleTimeoutMs, "idle");
    if (page.frames.length >= minFramesToSettle) endIfSettled(page, end);
  }

  function end(endType: EndType, position?: number) {
    if (phase !== "watching") return;
    const fcp = paintTime("first-contentful-paint");
    // With a first contentful paint at 900, input at 1050 is ignored and watching goes on; input
    // at 1100 ends it.
    if (endType === "mousedown" && (!fcp || now() - fcp < minInputDelayMs)) {
      debug("no fcp, ignore mousedown");
      return;
    }
    phase = "ended";
    clearTimeout(idleTimer);
    for (const stop of stopFunctions.splice(0)) stop();

    // Only tail and sum_area bring a position, and the frame at it is left out: position 2 keeps
    // at most frames 0 and 1.
    const valid = validFrames(page, position);
    const urls = ([] as string[]).concat(...valid.map(({ bgImg }) => bgImg));
    finishCheck = checkResources(urls, page, (check) => {
      const { lastTime = 0, domSize, imgSeq = [] } = lastPainted(valid) ?? {};
      // A last frame at 1200 and a background image at 1500 give 1500. Without a valid frame the
      // first contentful paint takes the frame's place.
      const cost = Math.max(lastTime || fcp, check.bgImgMaxTime);
      const [image] = imgSeq.slice(-1);
      announce({
        endType,
        timestamp: build.navigationStart() + cost,
        cost,
        domSize,
        validFrames: valid,
        ...check,
        haveIgnoreAttr: [...page.ignored].some(isMarked),
        lastImg: image ? countedPath(image.element) : "",
        ...(describesItself && { execCost, version }),
      });
    });
  }

  function announce(result: FirstScreen) {
    debug("result", result);
    window.dispatchEvent(new CustomEvent("faultline.fsp", { detail: result }));
    detector._fn(result);
    // In debug mode the lists stay readable through getFrames and getIgnoreNodes.
    if (isDebug()) return;
    // The page may drop these elements, and the detector must not keep them.
    page.frames.length = 0;
    page.ignored.clear();
  }

  const detector: Detector = {
    version,
    listeners: [],
    on(listener) {
      if (!detector.listeners.includes(listener)) detector.listeners.push(listener);
    },
    un(listener) {
      const index = detector.listeners.indexOf(listener);
      if (index >= 0) detector.listeners.splice(index, 1);
    },
    install,
    lazy: install,
    forceStop() {
      end("force");
      finishCheck();
    },
    _fn(result) {
      // Emptying the array in place keeps it shared with later copies. It happens before the first
      // call, so a listener added meanwhile isn't called in this round.
      for (const listener of detector.listeners.splice(0)) quietly(() => listener(result));
    },
    getFrames: () => page.frames,
    getIgnoreNodes: () => [...page.ignored],
    getXPATH: countedPath,
  };
  if (isDebug()) {
    Object.assign(detector, {
      findViewRectInFirstScreen: (elements: Iterable<Element>) => makeFrame(elements, page),
      createScreenBox: (element: Element, cache: NodeCache) => createScreenBox(element, cache, page),
      findMeaningfulDom: findMeaningful,
    });
  }
  return detector;
}

/** Of frames that ended at the same time, the first. */
const lastPainted = (frames: Frame[]) =>
  frames.reduce<Frame | undefined>(
    (last, frame) => (last && last.lastTime >= frame.lastTime ? last : frame),
    undefined,
  );
