/*
 * Takes exposure rules from the page's meta information, at the start and whenever they are set
 * again, and looks for matching elements, including those added or marked later. Each match
 * becomes a watch, filed under the element or the part of it that the rule names for its position.
 * The intersection observer starts and stops the timer of each watch, and a timer that runs out
 * records the exposure once.
 */
import { bus } from "./event-bus";
import { recordExposure } from "./exposure-record";
import { type ExposureRule, newRules } from "./exposure-rules";
import { getMetaInfo, setting } from "./meta-info";

interface Watch {
  rule: ExposureRule;
  element: Element;
  timer?: ReturnType<typeof setTimeout>;
  isDone?: true;
}

const rules: ExposureRule[] = [];
/** By the element whose visibility counts. */
const watches = new WeakMap<Element, Watch[]>();
let views: IntersectionObserver;
let changes: MutationObserver;

/** Logs each element that a rule names once it has been in view for long enough. */
export function watchExposures() {
  if (!window.IntersectionObserver) return;
  takeRules(getMetaInfo("statora-auto-exp"));
  bus.subscribe("setMetaInfo", (key, value) => {
    if (key === "statora-auto-exp") takeRules(value);
  });
}

function takeRules(value: unknown) {
  const added = newRules(value);
  if (!added.length) return;
  rules.push(...added);
  views ??= new IntersectionObserver((entries) => entries.forEach(update), { threshold: steps() });
  changes ??= new MutationObserver((records) => records.forEach(noteChange));
  const attributes = allSelectors().match(/\[[\w-]+/g) ?? [];
  const attributeFilter = attributes.map((start) => start.slice(1));
  // Observing the document again replaces the earlier options, so the filter has to cover the
  // rules taken before as well. A selector "[data-a=x]" adds "data-a" to it.
  changes.observe(document, { childList: true, subtree: true, attributeFilter });
  lookLater(document.documentElement);
}

const allSelectors = () => rules.map(({ selector }) => selector).join();

// Elements that come in later, or get their marks later

const changed = new Set<Element>();

function noteChange({ type, target, addedNodes }: MutationRecord) {
  if (type === "attributes") lookLater(target as Element);
  for (const node of addedNodes) if (node instanceof Element) lookLater(node);
}

function lookLater(element: Element) {
  // Only the first element of a batch starts the timer; look empties the set, so the next change
  // starts another.
  if (!changed.size) setTimeout(look, 100);
  changed.add(element);
}

function look() {
  const selector = allSelectors();
  for (const root of changed) {
    // The root is added because querySelectorAll finds only what lies inside it.
    for (const element of [root, ...root.querySelectorAll(selector)]) {
      for (const rule of rules) if (element.matches(rule.selector)) watch(element, rule);
    }
  }
  changed.clear();
}

function watch(element: Element, rule: ExposureRule) {
  const target = (rule.positionSelector && element.querySelector(rule.positionSelector)) || element;
  const others = watches.get(target) ?? [];
  // Overlapping roots can find the same element again, and a second watch would record it twice.
  if (others.some((other) => other.rule === rule && other.element === element)) return;
  watches.set(target, [...others, { rule, element }]);
  // An element that is watched already tells its state only when watched anew.
  views.unobserve(target);
  views.observe(target);
}

// What comes into view

const steps = () => Array.from({ length: 21 }, (_, step) => step / 20);

function update(entry: IntersectionObserverEntry) {
  const { target } = entry;
  const waiting = watches.get(target)!.filter((watch) => !watch.isDone);
  if (!waiting.length) views.unobserve(target);
  for (const watch of waiting) {
    if (!isInView(entry)) {
      clearTimeout(watch.timer);
      watch.timer = undefined;
    } else {
      // Entries arrive at each step of visibility, so a running timer is kept; a new one would
      // begin the wait again.
      watch.timer ??= setTimeout(
        () => {
          watch.isDone = true;
          recordExposure(watch.rule, watch.element);
        },
        numberSetting("statora-auto-exp-duration", 300),
      );
    }
  }
}

function isInView({ isIntersecting, intersectionRatio, boundingClientRect }: IntersectionObserverEntry) {
  const { width, height } = boundingClientRect;
  const share = numberSetting("statora-auto-exp-visible", 0.3);
  // So much of a very long element never fits into the window; any part of it counts.
  const isTooBig = Math.min(width, innerWidth) * Math.min(height, innerHeight) < share * width * height;
  // With a share of 0.3, an element of 1000 by 4000 pixels in a window of 1000 by 800 can show at
  // most 800,000 square pixels. That is less than the 1,200,000 needed, so intersecting is enough.
  return isIntersecting && (isTooBig || intersectionRatio >= share);
}

function numberSetting(key: string, usual: number) {
  // A setting that doesn't begin with a number gives NaN and so the usual value, whereas 0 is
  // kept.
  const value = Number.parseFloat(String(setting(key)));
  return Number.isNaN(value) ? usual : value;
}
