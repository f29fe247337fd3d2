import release from "release:vodupathlo";
import newerRelease from "release:vodupathlo-newer";
import type { UnknownRecord } from "../../../shared/values/objects";
import { contentOperations } from "./records/content";
import { eventLine, type Layout } from "./records/line";
import type { BehaviourTracker } from "./types";

/** What sets one build of the behaviour tracker apart from the other. */
export interface Build {
  version: string;
  /** The seller workbench's code in the user agent. */
  sellerAppCode: string;
  /** The tag names of elements that are clickable without `data-aspm-click`. */
  clickableTags: RegExp;
  /** Orders the parameters of a line. The record's own values win. */
  withPageParams(params: UnknownRecord, mdata: UnknownRecord): UnknownRecord;
  /** The parameter `role_id`. */
  roleParam(tracker: BehaviourTracker): string | undefined;
  /** `info` reports a timer that has measured 0 ms. */
  reportsZeroTime: boolean;
  /** Knows the options of `expo`, `param5` and `extraSpmIds`; `info` completes an spm itself. */
  tracksContent: boolean;
  /** The layout for `send` with a numeric event id. */
  eventLine?: Layout;
  moreSeedIds?: { exceptionSeedId: string };
  moreOperations?(): object;
}

export const mainBuild: Build = {
  version: release,
  sellerAppCode: "SLVQ",
  clickableTags: /^(A|AREA)$/i,
  withPageParams: (params, mdata) => ({ ...mdata, ...params }),
  roleParam: (tracker) => tracker.roleId || tracker.role_id,
  reportsZeroTime: true,
  tracksContent: false,
};

export const newerBuild: Build = {
  version: newerRelease,
  sellerAppCode: "SLVK",
  // ARTICLE, ASIDE and TEXTAREA count too, and reports know them by their positions.
  clickableTags: /^A|AREA$/i,
  // The first spread fixes the order, the last the values.
  withPageParams: (params, mdata) => ({ ...params, ...mdata, ...params }),
  roleParam: (tracker) => tracker.role_id || tracker.roleId,
  reportsZeroTime: false,
  tracksContent: true,
  eventLine,
  moreSeedIds: { exceptionSeedId: "102023" },
  moreOperations: contentOperations,
};
