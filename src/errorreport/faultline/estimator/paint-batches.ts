import { now } from "../core/clock";
import { countElements } from "../fields/page-overview";
import { backgroundImage } from "../first-screen/screen-box";
import { contains, isSignificant, pageRect, type Rect, screenShare } from "./rectangles";

/** What one burst of additions painted. Times are since navigation start. */
export interface PaintBatch {
  createTime: number;
  lastTime: number;
  /** How many of its images are still loading. */
  wait: number;
  pieces: Rect[];
  /** The pieces' share of the screen. */
  v: number;
  /** How many elements the page had. */
  c: number;
}

/** What batches need of their estimator. */
interface Watcher {
  descends?: true;
  /** No batch has been kept yet. */
  isFirst(): boolean;
  isFinalised(): boolean;
  measure(batch: PaintBatch): void;
  checkSettled(): void;
}

const ignoreAttribute = "ignoreFspCollection";
const leafTags = /^(SCRIPT|LINK|SVG|IMG|VIDEO)$/i;
/** From then on only an image's first load counts: later ones are the slides of a carousel. */
const earlyLoadMs = 1000;

/** Makes a batch of added elements, and keeps it up to date while their images load. */
export function batchMaker(watcher: Watcher) {
  const ignored: Element[] = [];

  function examine(element: Element, batch: PaintBatch) {
    const rect = pageRect(element);
    const isImage = element instanceof HTMLImageElement;
    if (isImage) {
      rect.width = Math.max(rect.width, 1);
      rect.height = Math.max(rect.height, 1);
    }
    if (!isSignificant(rect, watcher.isFirst())) return;
    if (isImage) followImage(element, rect, batch);
    const style = getComputedStyle(element);
    if (style.display === "none" || style.position === "fixed") return;
    followBackground(backgroundImage(style), batch);
    if (!batch.pieces.some((piece) => contains(piece, rect))) {
      if (!rect.width || !rect.height) return;
      batch.pieces.push(rect);
      batch.v += screenShare(rect);
    }
    if (watcher.descends && !leafTags.test(element.tagName)) {
      for (const child of element.children) examine(child, batch);
    }
  }

  function followImage(image: HTMLImageElement, rect: Rect, batch: PaintBatch) {
    let hasLoaded = false;
    batch.wait++;

    const onLoad = () => {
      // While there is no batch, any image that loads is of significance.
      const counts =
        (watcher.isFirst() || isSignificant(rect, false)) && (!hasLoaded || now() <= earlyLoadMs);
      hasLoaded = true;
      if (!counts) return watcher.checkSettled();
      const { width, height } = image.getBoundingClientRect();
      Object.assign(rect, { width, height });
      batch.lastTime = now();
      measureAgain(batch);
    };
    const onError = () => {
      if (!isSignificant(rect, watcher.isFirst())) return watcher.checkSettled();
      batch.lastTime = now();
      if (!batch.wait) measureAgain(batch);
    };
    const listener = ({ type }: Event) => {
      if (watcher.isFinalised()) return image.removeEventListener(type, listener, true);
      batch.wait--;
      if (type === "load") onLoad();
      else onError();
    };
    for (const type of ["load", "error"]) image.addEventListener(type, listener, true);
  }

  function measureAgain(batch: PaintBatch) {
    batch.v = batch.pieces.reduce((sum, piece) => sum + screenShare(piece), 0);
    watcher.measure(batch);
  }

  /** No event tells when a background has loaded, so an image element loads it as well. */
  function followBackground(url: string, batch: PaintBatch) {
    if (!url) return;
    batch.wait++;
    const probe = new Image();
    probe.onload = () => {
      batch.lastTime = now();
      if (!--batch.wait) watcher.measure(batch);
    };
    probe.src = url;
  }

  return (elements: Element[]) => {
    const createTime = now();
    const batch: PaintBatch = {
      createTime,
      lastTime: createTime,
      wait: 0,
      pieces: [],
      v: 0,
      c: countElements(),
    };
    for (const element of elements) {
      if (ignored.some((ancestor) => ancestor.contains(element))) continue;
      if (element.hasAttribute(ignoreAttribute)) ignored.push(element);
      else examine(element, batch);
    }
    return batch;
  };
}
