import { now } from "../core/clock";
import { countElements } from "../fields/page-overview";
import { debug } from "./debug";
import type { ScreenGeometry } from "./geometry";
import { findMeaningful, isShown } from "./meaningful-elements";
import { createScreenBox, type NodeCache } from "./screen-box";
import type { DetectorState } from "./state";

/** Painting has ended when the frames add up to more viewports than this, or one box is repainted this often. */
const maxPaintedViewports = 4;
const maxRepaints = 3;
/** A frame with a smaller share of the viewport counts only when it is the only one. */
const minShare = 0.02;

/** One burst of additions to the first screen, and the box around it. Times are since navigation start. */
export interface Frame {
  startTime: number;
  lastTime: number;
  left: number;
  top: number;
  right: number;
  bottom: number;
  /** How many elements made it up, and how many were looked at. */
  count: number;
  searchNodes: number;
  elements: Element[];
  bgImg: string[];
  /** How many elements the page had. */
  domSize: number;
  /** How many of its elements are images, and which of them loaded later. */
  wait: number;
  imgSeq: { element: Element; time: number }[];
  /** Its share of the viewport. */
  v: number;
  /** Frames of the same box share this number. */
  g: number;
}

/** Gathers what the elements show on the first screen. */
export function makeFrame(elements: Iterable<Element>, state: DetectorState) {
  const startTime = now();
  const frame: Frame = {
    startTime,
    lastTime: startTime,
    left: Number.MAX_SAFE_INTEGER,
    top: Number.MAX_SAFE_INTEGER,
    right: 0,
    bottom: 0,
    count: 0,
    searchNodes: 0,
    elements: [],
    bgImg: [],
    domSize: countElements(),
    wait: 0,
    imgSeq: [],
    v: 0,
    g: 0,
  };
  const cache: NodeCache = new Map();
  const examine = (element: Element) => {
    frame.searchNodes++;
    const box = createScreenBox(element, cache, state);
    if (box) {
      extend(frame, box, state.geometry);
      frame.count++;
      frame.elements.push(element);
      if (box.backgroundImage) frame.bgImg.push(box.backgroundImage);
    }
    return box;
  };
  for (const element of elements) {
    if (isShown(element) && examine(element) !== 0) findMeaningful(element).forEach(examine);
  }
  return frame;
}

type Area = Pick<DOMRect, "left" | "top" | "width" | "height">;

export function extend(
  frame: Frame,
  { left, top, width, height }: Area,
  { viewportWidth, viewportHeight }: ScreenGeometry,
) {
  frame.left = Math.min(frame.left, left);
  frame.top = Math.min(frame.top, top);
  frame.right = Math.max(frame.right, left + width);
  frame.bottom = Math.max(frame.bottom, top + height);
  const area = (frame.bottom - frame.top) * (frame.right - frame.left);
  frame.v = Math.floor((area / (viewportWidth * viewportHeight)) * 10_000) / 10_000;
}

/** The first screen is done when the page paints one area over and over, or far more than a screen in all. */
export function endIfSettled(
  { frames, geometry }: DetectorState,
  end: (endType: "sum_area" | "tail", position: number) => void,
) {
  const repaints: Record<number, number> = {};
  let area = 0;
  let largest = 0;
  const sized: Frame[] = [];
  for (const [index, frame] of frames.entries()) {
    frame.g ||= index + 1;
    if (geometry.isSmall(frame)) continue;
    area += Math.min(frame.v, 1);
    if (frame.v >= frames[largest]!.v) largest = index;
    if (area > maxPaintedViewports) return end("sum_area", largest);
    const earlier = sized.find((other) => geometry.isSameBox(frame, other));
    sized.push(frame);
    if (!earlier) continue;
    const { g } = earlier;
    frame.g = g;
    repaints[g] = (repaints[g] || 0) + 1;
    if (repaints[g] === maxRepaints) return end("tail", g - 1);
  }
}

/** The frames that made up the first screen: those before a known position, or else all but a repainted end. */
export function validFrames({ frames, geometry }: DetectorState, position?: number) {
  const valid = frames.slice(0, position).filter(({ v }, _, all) => all.length < 2 || v >= minShare);
  const last = valid.length - 1;
  let first = last;
  while (position === undefined && first > 0 && geometry.isSameBox(valid[first]!, valid[first - 1]!)) first--;
  if (first === last) return valid;
  debug("Full Screen Reflash x 2.");
  return valid.slice(0, Math.max(first, 1));
}
