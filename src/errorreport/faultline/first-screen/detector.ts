import { whenParsed } from "../../../shared/page-ready";
import { paintTime } from "../../../shared/reporting/buffered-observers";
import { countedPath } from "../../../shared/reporting/element-paths";
import { navigationStart, now } from "../page-state";
import { quietly } from "../quietly";
import { debug, isDebug, showTimeBox } from "./debug";
import { endIfSettled, extend, type Frame, makeFrame, validFrames } from "./frames";
import { findMeaningful, hasText, isShown } from "./meaningful-elements";
import { checkResources, type ResourceCheck } from "./resource-check";
import { createScreenBox, isOffScreen, isSmall } from "./screen-box";
import { frames, ignored, isMarked, mark } from "./seen";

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
  /** The path of the picture that loaded last. */
  lastImg: string;
  /** How long it took to look at the page. */
  execCost: number;
  version: string;
}

type Listener = (result: FirstScreen) => void;

const version = "20221109";
const longest = 30_000;
const idleTime = 3000;
/** One frame of the screen. */
const batchDelay = 16;
const inputDelay = 200;
const inputTypes = ["mousedown", "touchstart"];

let isEnded = false;
let execCost = 0;
let idleTimer: ReturnType<typeof setTimeout>;
let finishCheck = () => {};

/** There once detection has started. */
let observer: MutationObserver | undefined;

/** Added elements, each with the element that it was added to. */
let batch = new Map<Element, Element>();

/** One a page, whichever copy of the reporter came first; later copies hear of its result. */
export const detector = {
  version,
  listeners: [] as Listener[],
  on(listener: Listener) {
    if (!detector.listeners.includes(listener)) detector.listeners.push(listener);
  },
  un(listener: Listener) {
    const place = detector.listeners.indexOf(listener);
    if (place >= 0) detector.listeners.splice(place, 1);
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

export function registerDetector() {
  const page = window as any;
  const first: typeof detector | undefined = page._FWLZ_FSP;
  if (first) {
    isEnded = true;
    detector.listeners = first.listeners;
    detector.forceStop = first.forceStop;
  } else page._FWLZ_FSP = detector;
  if (isDebug) {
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
  for (const element of document.querySelectorAll(`[${mark}]`)) ignored.add(element);
  if (body) addFrame(body.querySelectorAll("img"));
  observer.observe(root, { childList: true, subtree: true });
  whenParsed(() => {
    if (isDebug) showTimeBox();
    for (const type of inputTypes) root.addEventListener(type, endByInput, { capture: true, passive: true });
  });
  setTimeout(() => end("timeout"), longest);
}

const endByInput = () => end("mousedown");

/** Keeps added nodes for a frame's time, so that a burst is looked at once, after the page's own work. */
function collect(records: MutationRecord[]) {
  for (const { target, addedNodes } of records) {
    if (!isShown(target) || isInside(target, ignored)) continue;
    for (let node of addedNodes) {
      const parent = node.parentNode;
      if (!parent) continue;
      if (hasText(node) && parent.childNodes.length === 1) node = parent;
      if (!(node instanceof Element) || !isShown(node) || isInside(node, batch)) continue;
      if (!batch.size) setTimeout(takeBatch, batchDelay);
      batch.set(node, target as Element);
    }
  }
}

function isInside(node: Node | null, elements: { has(element: Element): boolean }) {
  while (node && !elements.has(node as Element)) node = node.parentNode;
  return !!node;
}

function takeBatch() {
  const added: Element[] = [];
  batch.forEach((target, element) => {
    const isOutermost = target === document.documentElement || target === document.body;
    if (!frames.length || isOutermost || !isOffScreen(target.getBoundingClientRect())) added.push(element);
  });
  batch = new Map();
  addFrame(added);
}

function addFrame(elements: Iterable<Element>) {
  if (isEnded) return;
  const begun = now();
  const frame = makeFrame(elements);
  if (!frame.count) return;
  frames.push(frame);
  execCost += now() - begun;
  for (const element of frame.elements) {
    if (element instanceof HTMLImageElement) {
      frame.wait++;
      followImage(element, frame);
    } else if (element instanceof HTMLVideoElement && element.poster) frame.bgImg.push(element.poster);
  }
  debug("frame", frame);
  update();
}

/** A picture belongs to its frame when it loads; one that is exchanged over and over doesn't prolong it. */
function followImage(image: HTMLImageElement, frame: Frame) {
  const { src } = image;
  let loads = image.complete ? 1 : 0;
  image.addEventListener("load", () => {
    if (isEnded || (loads && image.src === src)) return;
    loads++;
    if (loads > 2 && frame.startTime > 1000) return;
    requestAnimationFrame(() => {
      const rect = image.getBoundingClientRect();
      if (isEnded || isSmall(rect) || isOffScreen(rect)) return;
      extend(frame, rect);
      frame.lastTime = now();
      frame.imgSeq.push({ element: image, time: frame.lastTime });
      update();
    });
  });
}

function update() {
  clearTimeout(idleTimer);
  idleTimer = setTimeout(() => end("idle"), idleTime);
  if (frames.length > 3) endIfSettled(end);
}

function end(endType: EndType, position?: number) {
  if (isEnded || !observer) return;
  const painted = paintTime("first-contentful-paint");
  if (endType === "mousedown" && (!painted || now() - painted < inputDelay)) {
    debug("no fcp, ignore mousedown");
    return;
  }
  isEnded = true;
  observer.disconnect();

  const valid = validFrames(position);
  let last: Partial<Frame> & Pick<Frame, "lastTime" | "imgSeq"> = { lastTime: 0, imgSeq: [] };
  const addresses: string[] = [];
  for (const frame of valid) {
    if (frame.lastTime > last.lastTime) last = frame;
    addresses.push(...frame.bgImg);
  }
  finishCheck = checkResources(addresses, (check) => {
    const cost = Math.max(last.lastTime || painted, check.bgImgMaxTime);
    const [image] = last.imgSeq.slice(-1);
    const result: FirstScreen = {
      endType,
      timestamp: navigationStart() + cost,
      cost,
      domSize: last.domSize,
      validFrames: valid,
      ...check,
      haveIgnoreAttr: [...ignored].some(isMarked),
      lastImg: image ? countedPath(image.element) : "",
      execCost,
      version,
    };
    debug("result", result);
    window.dispatchEvent(new CustomEvent("faultline.fsp", { detail: result }));
    detector._fn(result);
    if (!isDebug) {
      frames.length = 0;
      ignored.clear();
    }
  });
}
