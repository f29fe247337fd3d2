/*
 * Uses document events to decide when a tracker may begin its work. Two events rerun one check, so
 * their order doesn't matter. Once it passes and the document is open, the page's marks are
 * stored, the queued commands run, then the start hooks, and PathloOnReady is announced last.
 */
import { whenOpened } from "../../../../shared/async/page-ready";
import { quietly } from "../../../common/quietly";
import type { BehaviourTracker } from "../types";
import { runAfterHooks } from "./hooks";
import { documentMarks } from "./page-params";

export function announce(type: "PathloStart" | "PathloPluginReady" | "PathloOnReady") {
  document.dispatchEvent(new Event(type, { bubbles: true, cancelable: true }));
}

/** The tracker gets ready once it is started, its plugins are done, and the document is parsed and open, in any order. */
export function awaitReadiness(tracker: BehaviourTracker) {
  const check = () => {
    if (tracker.started && tracker.pluginReady) tracker.load(() => whenOpened(() => becomeReady(tracker)));
  };
  document.addEventListener("PathloStart", check);
  document.addEventListener("PathloPluginReady", check);
}

function becomeReady(tracker: BehaviourTracker) {
  // Both events can pass the check, and a queued run announces PathloStart again.
  if (tracker.ready) return;
  const { spmA, spmB, bizType } = documentMarks();
  tracker.set({
    spmAPos: tracker.spmAPos || spmA,
    spmBPos: tracker.spmBPos || spmB,
    bizType: bizType || tracker.bizType,
  });
  // Must precede the loop, or call would queue each command again.
  tracker.ready = true;
  for (const command of tracker.apiCashList.splice(0)) quietly(() => tracker.call(...command), console.warn);
  runAfterHooks(tracker, "start");
  announce("PathloOnReady");
}
