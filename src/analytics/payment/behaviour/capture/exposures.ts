import type { Build } from "../builds";
import { definedMembers } from "../core/values";
import { contentOfElement } from "../records/content";
import type { ExposureOperations, Methods, Plugin, Settings, ViewStatus } from "../types";
import { blockPosition, clickPosition, paramsOf } from "./positions";

const scrollPauseMs = 300;
/** An element that is in view at its first check counts as having come from above. */
const neverSeen: ViewStatus = [-1, -1];

export const captureExposures: Plugin = (tracker, done) => {
  tracker.before("set", ({ autoExpo, expoOnce, expoSection, expoType }) => {
    if (!autoExpo) return;
    // The first check runs before `set` has stored anything, and must follow the rules that come with it.
    Object.assign(tracker, definedMembers({ expoOnce, expoSection, expoType }));
    tracker.call("startAutoExpo");
  });
  done();
};

/** The default trigger: a check at the first scroll event of the page or any box in it, then a pause. */
export function onScroll(check: () => void) {
  const onFirstScroll = () => {
    setTimeout(() => onScroll(check), scrollPauseMs);
    check();
  };
  document.addEventListener("scroll", onFirstScroll, { capture: true, once: true });
}

export const exposureOperations = (build: Build): Methods<ExposureOperations> => ({
  startAutoExpo() {
    this.expoType(() => this.expoCheck());
    this.expoCheck();
  },

  expoCheck() {
    for (const element of document.querySelectorAll("[data-aspm-expo]")) {
      const asLink = this.getExpoSpmDPos(element);
      const { dom, spmId } = asLink.spmId ? asLink : this.getExpoSpmCPos(element);
      if (dom && spmId) this._doExpo(spmId, dom, element);
    }
  },
  getExpoSpmDPos(element) {
    return clickPosition(this, build, element);
  },
  getExpoSpmCPos(element) {
    return blockPosition(this, element);
  },

  _doExpo(spmId, dom, element) {
    const previous = this.expoObj[spmId] ?? neverSeen;
    if (!previous || !isRendered(dom)) return;
    const status: ViewStatus = [this._getXStatus(element), this._getYStatus(element)];
    const offset = entryDirection(previous, status, this.expoSection);
    if (offset) this.expo(spmId, offset, paramsOf(dom), build.tracksContent && contentOfElement(dom));
    // Only now: `expo` refuses an spm that is exposed for good.
    if (this.expoObj[spmId] !== false) this.expoObj[spmId] = offset && this.expoOnce ? false : status;
  },
  _getXStatus(element) {
    const { left, width } = element.getBoundingClientRect();
    return axisStatus(left, width, document.documentElement.clientWidth);
  },
  _getYStatus(element) {
    const { top, height } = element.getBoundingClientRect();
    return axisStatus(top, height, document.documentElement.clientHeight);
  },
});

/** An element with a fixed position has no offset parent either, and is never exposed. */
function isRendered(element: Element) {
  const { width, height } = element.getBoundingClientRect();
  return width > 0 && height > 0 && element instanceof HTMLElement && !!element.offsetParent;
}

/** The share of an element that is hidden: negative before the viewport, positive after it. */
function axisStatus(start: number, size: number, viewportSize: number) {
  if (start < -size) return -1;
  if (start < 0) return start / size;
  if (start + size < viewportSize) return 0;
  return start < viewportSize ? (start + size - viewportSize) / size : 1;
}

/** The side from which an element has come into view; undefined when it is not in view, or was before. */
function entryDirection([lastX, lastY]: ViewStatus, status: ViewStatus, [min, max]: Settings["expoSection"]) {
  if (!status.every((share) => share >= min && share <= max)) return undefined;
  if (lastY < min) return "up";
  if (lastY > max) return "down";
  if (lastX < min) return "left";
  return lastX > max ? "right" : undefined;
}
