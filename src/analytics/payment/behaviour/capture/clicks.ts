import { asString } from "../../../../shared/values/objects";
import type { Build } from "../builds";
import { contentOfElement } from "../records/content";
import type { BehaviourTracker, ClickOperations, Methods, Plugin } from "../types";
import { clickPosition, paramsOf } from "./positions";

export const captureClicks: Plugin = (tracker, done) => {
  tracker.spmClickEvent();
  tracker.before("set", ({ eventName, eventType }) => {
    const newType = asString(eventName || eventType);
    if (newType) tracker.spmClickEvent(tracker.eventType, newType);
  });
  done();
};

export function clickOperations(build: Build): Methods<ClickOperations> {
  let listener: EventListener | undefined;
  return {
    spmClickEvent(oldType, newType) {
      listener ??= ({ target }) => logClick(this, build, target);
      // In the capture phase: before the page's own handlers can stop the event or change the markup.
      if (oldType) document.removeEventListener(oldType, listener, true);
      document.addEventListener(newType || this.eventType, listener, true);
    },
    getClickSpm(target) {
      return clickPosition(this, build, target);
    },
  };
}

function logClick(tracker: BehaviourTracker, build: Build, target: unknown) {
  const { dom, spmId } = tracker.getClickSpm(target);
  if (!dom || !spmId) return;
  const entityId = dom.getAttribute("data-aspm-entityid");
  const options = {
    ...(dom.getAttribute("data-aspm-ab") && { abTest: true }),
    ...(entityId && { entityId }),
    ...(build.tracksContent && contentOfElement(dom)),
  };
  // Through the global, which a page may have wrapped.
  window.VoduPathlo?.call("click", spmId, paramsOf(dom), options);
}
