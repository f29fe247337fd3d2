import { getMetaInfo, setting } from "../core/meta-info";
import { bus } from "../core/state";
import { recordExposure } from "./exposure-record";
import { type ExposureRule, newRules } from "./exposure-rules";

interface Watch {
  rule: ExposureRule;
  element: Element;
  timer?: ReturnType<typeof setTimeout>;
  isDone?: true;
}

const defaultDurationMs = 300;
const defaultVisibleRatio = 0.3;
const scanDelayMs = 100;
/** A page can change the ratio at any time, so the observer reports every 5 %. */
const thresholdSteps = 20;

const rules: ExposureRule[] = [];
/** By the element whose visibility counts. */
const watches = new WeakMap<Element, Watch[]>();
let intersections: IntersectionObserver;
let mutations: MutationObserver;

/** Logs each element that a rule names once it has been in view for long enough. */
export function watchExposures() {
  if (!window.IntersectionObserver) return;
  addRules(getMetaInfo("statora-auto-exp"));
  bus.subscribe("setMetaInfo", (key, value) => {
    if (key === "statora-auto-exp") addRules(value);
  });
}

function addRules(value: unknown) {
  const added = newRules(value);
  if (!added.length) return;
  rules.push(...added);
  intersections ??= new IntersectionObserver((entries) => entries.forEach(update), {
    threshold: thresholds(),
  });
  mutations ??= new MutationObserver((records) => records.forEach(onMutation));
  const attributes = allSelectors().match(/\[[\w-]+/g) ?? [];
  const attributeFilter = attributes.map((start) => start.slice(1));
  mutations.observe(document, { childList: true, subtree: true, attributeFilter });
  scheduleScan(document.documentElement);
}

const allSelectors = () => rules.map(({ selector }) => selector).join();

// Elements that are added later, or get their attributes later

const changed = new Set<Element>();

function onMutation({ type, target, addedNodes }: MutationRecord) {
  if (type === "attributes" && target instanceof Element) scheduleScan(target);
  for (const node of addedNodes) if (node instanceof Element) scheduleScan(node);
}

function scheduleScan(element: Element) {
  if (!changed.size) setTimeout(scan, scanDelayMs);
  changed.add(element);
}

function scan() {
  const selector = allSelectors();
  for (const root of changed) {
    for (const element of [root, ...root.querySelectorAll(selector)]) {
      for (const rule of rules) if (element.matches(rule.selector)) watch(element, rule);
    }
  }
  changed.clear();
}

function watch(element: Element, rule: ExposureRule) {
  const target = (rule.positionSelector && element.querySelector(rule.positionSelector)) || element;
  const others = watches.get(target) ?? [];
  if (others.some((other) => other.rule === rule && other.element === element)) return;
  watches.set(target, [...others, { rule, element }]);
  // An element that is already observed reports its state only when observed again.
  intersections.unobserve(target);
  intersections.observe(target);
}

// What comes into view

const thresholds = () => Array.from({ length: thresholdSteps + 1 }, (_, step) => step / thresholdSteps);

function update(entry: IntersectionObserverEntry) {
  const { target } = entry;
  const waiting = (watches.get(target) ?? []).filter((watch) => !watch.isDone);
  if (!waiting.length) intersections.unobserve(target);
  for (const watch of waiting) {
    if (!isInView(entry)) {
      clearTimeout(watch.timer);
      watch.timer = undefined;
    } else {
      watch.timer ??= setTimeout(
        () => {
          watch.isDone = true;
          recordExposure(watch.rule, watch.element);
        },
        numberSetting("statora-auto-exp-duration", defaultDurationMs),
      );
    }
  }
}

function isInView({ isIntersecting, intersectionRatio, boundingClientRect }: IntersectionObserverEntry) {
  const { width, height } = boundingClientRect;
  const minRatio = numberSetting("statora-auto-exp-visible", defaultVisibleRatio);
  // That much of a very long element never fits into the viewport, so any part of it counts.
  const isTooBig = Math.min(width, innerWidth) * Math.min(height, innerHeight) < minRatio * width * height;
  return isIntersecting && (isTooBig || intersectionRatio >= minRatio);
}

function numberSetting(key: string, defaultValue: number) {
  const value = Number.parseFloat(String(setting(key)));
  return Number.isNaN(value) ? defaultValue : value;
}
