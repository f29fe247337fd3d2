// The newer build can say which piece of recommended content a click or an exposure concerns.
import type { UnknownRecord } from "../../../../shared/values/objects";
import type { BehaviourTracker } from "../types";

const contentOption = (newChinfo: unknown, scm: unknown) => ({
  param5: `newChinfo=${newChinfo ?? ""}^scm=${scm ?? ""}`,
});

export const contentOfParams = (tracker: BehaviourTracker, { newChinfo, entityId, scm }: UnknownRecord) =>
  tracker.fullLinkAndChInfo && newChinfo && (entityId || scm)
    ? contentOption(newChinfo, entityId || scm)
    : undefined;

export const contentOfElement = (element: Element) =>
  element.hasAttribute("data-aspm-content")
    ? contentOption(element.getAttribute("data-anewChinfo"), element.getAttribute("data-ascm"))
    : undefined;

/** Only an app's own tracker follows channels from page to page. Code that runs under both calls these here too. */
const channelOperations = [
  "getChinfoChain",
  "appendChinfo",
  "updateChinfo",
  "setPageParams",
  "setNextPageParams",
  "setCurrentPageNewChinfo",
  "setNextPageNewChinfo",
  "getCurrentPageParams",
  "getChinfoChainUUID",
];

export function contentOperations() {
  const operations: UnknownRecord = {
    expoContent(this: BehaviourTracker, spmId: unknown, scm: unknown, newChinfo: unknown, extra: unknown) {
      this.expo(spmId, "up", extra, contentOption(newChinfo, scm));
    },
    clickContent(this: BehaviourTracker, spmId: unknown, scm: unknown, newChinfo: unknown, extra: unknown) {
      this.click(spmId, extra, contentOption(newChinfo, scm));
    },
  };
  for (const name of channelOperations) operations[name] = () => {};
  return operations;
}
