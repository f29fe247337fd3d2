import { whenParsed } from "../../../shared/async/page-ready";
import { paintTime } from "../../../shared/reporting/buffered-observers";
import { countedPath } from "../../../shared/reporting/element-paths";
import { now } from "../core/clock";
import { quietly } from "../core/debug";
import { build } from "../core/page-state";
import { debug, isDebug, showTimeBox } from "./debug";
import { endIfSettled, extend, type Frame, makeFrame, validFrames } from "./frames";
import { isOutsideViewport, isSmall, measureScreen } from "./geometry";
import { findMeaningful, hasText, isShown } from "./meaningful-elements";
import { checkResources, type ResourceCheck } from "./resource-check";
import { createScreenBox } from "./screen-box";
import { frames, ignoreAttribute, ignored, isMarked } from "./state";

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
    _FWLZ_FSP?: typeof detector;
  }
  interface WindowEventMap {
    "faultline.fsp": CustomEvent<FirstScreen>;
  }
}

type Listener = (result: FirstScreen) => void;

const timeoutMs = 30_000;
const idleTimeoutMs = 3000;
/** One frame at 60 Hz. */
const batchDelayMs = 16;
/** Input that comes sooner after the first contentful paint was not a reaction to it. */
const minInputDelayMs = 200;
/** In a frame that starts after this time, only the first loads of an image count. */
const earlyFrameMs = 1000;
const maxImageLoads = 2;
const minFramesToSettle = 4;
const inputTypes = ["mousedown", "touchstart"];

let detectorBuild: DetectorBuild;
let isEnded = false;
let execCost = 0;
let idleTimer: ReturnType<typeof setTimeout>;
let finishCheck = () => {};

/** Set once detection has started. */
let observer: MutationObserver | undefined;

/** Added elements, each with the element that it was added to. */
let batch = new Map<Element, Element>();

/** One a page, whichever copy of the reporter came first; later copies get its result. */
export const detector = {
  version: "",
  listeners: [] as Listener[],
  on(listener: Listener) {
    if (!detector.listeners.includes(listener)) detector.listeners.push(listener);
  },
  un(listener: Listener) {
    const index = detector.listeners.indexOf(listener);
    if (index >= 0) detector.listeners.splice(index, 1);
  },
  install,
  lazy: install,
  forceStop() {
    end("force");
    finishCheck();
  },
  _fn(result: FirstScreen) {
    for (const listener of detector.listeners.splice(0)) quietly(() => listener(result));
  },
  getFrames: () => frames,
  getIgnoreNodes: () => [...ignored],
  getXPATH: countedPath,
};

export function registerDetector(selected: DetectorBuild) {
  detectorBuild = selected;
  detector.version = selected.version;
  measureScreen();
  const first = window._FWLZ_FSP;
  if (first) {
    isEnded = true;
    detector.listeners = first.listeners;
    detector.forceStop = first.forceStop;
  } else window._FWLZ_FSP = detector;
  if (isDebug()) {
    Object.assign(detector, {
      findViewRectInFirstScreen: makeFrame,
      createScreenBox,
      findMeaningfulDom: findMeaningful,
    });
  }
}

function install() {
  if (observer || isEnded) return;
  observer = new MutationObserver(collect);
  const { body, documentElement: root } = document;
  for (const element of document.querySelectorAll(`[${ignoreAttribute}]`)) ignored.add(element);
  if (body) addFrame(body.querySelectorAll("img"));
  observer.observe(root, { childList: true, subtree: true });
  whenParsed(() => {
    if (isDebug()) showTimeBox();
    for (const type of inputTypes) root.addEventListener(type, endByInput, { capture: true, passive: true });
  });
  setTimeout(() => end("timeout"), timeoutMs);
}

const endByInput = () => end("mousedown");

/** Collects added nodes for one frame, so that a burst is looked at once, after the page's own work. */
function collect(records: MutationRecord[]) {
  for (const { target, addedNodes } of records) {
    if (!(target instanceof Element) || !isShown(target) || isInside(target, ignored)) continue;
    for (let node of addedNodes) {
      const parent = node.parentNode;
      if (!parent) continue;
      if (hasText(node) && parent.childNodes.length === 1) node = parent;
      if (!(node instanceof Element) || !isShown(node) || isInside(node, batch)) continue;
      if (!batch.size) setTimeout(takeBatch, batchDelayMs);
      batch.set(node, target);
    }
  }
}

function isInside(node: Node | null, ancestors: { has(node: Node): boolean }) {
  while (node && !ancestors.has(node)) node = node.parentNode;
  return !!node;
}

function takeBatch() {
  const added: Element[] = [];
  batch.forEach((target, element) => {
    const isOutermost = target === document.documentElement || target === document.body;
    if (!frames.length || isOutermost || !isOutsideViewport(target.getBoundingClientRect()))
      added.push(element);
  });
  batch = new Map();
  addFrame(added);
}

function addFrame(elements: Iterable<Element>) {
  if (isEnded) return;
  const startedAt = now();
  const frame = makeFrame(elements);
  if (!frame.count) return;
  frames.push(frame);
  execCost += now() - startedAt;
  for (const element of frame.elements) {
    if (element instanceof HTMLImageElement) {
      frame.wait++;
      followImage(element, frame);
    } else if (element instanceof HTMLVideoElement && element.poster) frame.bgImg.push(element.poster);
  }
  debug("frame", frame);
  update();
}

/** An image prolongs its frame when it loads; a carousel that swaps its source over and over doesn't. */
function followImage(image: HTMLImageElement, frame: Frame) {
  const { src } = image;
  let loads = image.complete ? 1 : 0;
  image.addEventListener("load", () => {
    if (isEnded || (loads && image.src === src)) return;
    loads++;
    if (loads > maxImageLoads && frame.startTime > earlyFrameMs) return;
    requestAnimationFrame(() => {
      const rect = image.getBoundingClientRect();
      if (isEnded || isSmall(rect) || isOutsideViewport(rect)) return;
      extend(frame, rect);
      frame.lastTime = now();
      frame.imgSeq.push({ element: image, time: frame.lastTime });
      update();
    });
  });
}

function update() {
  clearTimeout(idleTimer);
  idleTimer = setTimeout(() => end("idle"), idleTimeoutMs);
  if (frames.length >= minFramesToSettle) endIfSettled(end);
}

function end(endType: EndType, position?: number) {
  if (isEnded || !observer) return;
  const fcp = paintTime("first-contentful-paint");
  if (endType === "mousedown" && (!fcp || now() - fcp < minInputDelayMs)) {
    debug("no fcp, ignore mousedown");
    return;
  }
  isEnded = true;
  observer.disconnect();

  const valid = validFrames(position);
  let last: Partial<Frame> & Pick<Frame, "lastTime" | "imgSeq"> = { lastTime: 0, imgSeq: [] };
  const urls: string[] = [];
  for (const frame of valid) {
    if (frame.lastTime > last.lastTime) last = frame;
    urls.push(...frame.bgImg);
  }
  finishCheck = checkResources(urls, (check) => {
    const cost = Math.max(last.lastTime || fcp, check.bgImgMaxTime);
    const [image] = last.imgSeq.slice(-1);
    const result: FirstScreen = {
      endType,
      timestamp: build.navigationStart() + cost,
      cost,
      domSize: last.domSize,
      validFrames: valid,
      ...check,
      haveIgnoreAttr: [...ignored].some(isMarked),
      lastImg: image ? countedPath(image.element) : "",
      ...(detectorBuild.describesItself && { execCost, version: detectorBuild.version }),
    };
    debug("result", result);
    window.dispatchEvent(new CustomEvent("faultline.fsp", { detail: result }));
    detector._fn(result);
    if (!isDebug()) {
      frames.length = 0;
      ignored.clear();
    }
  });
}
