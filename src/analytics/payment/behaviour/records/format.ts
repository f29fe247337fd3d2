/*
 * Completes a raw record before it is sent or held back. The spm is made whole from the page's
 * own, and param4 gains the tracker's common parameters before the build adds the page's.
 */
import { asRecord, asString } from "../../../../shared/values/objects";
import type { Build } from "../builds";
import { definedMembers } from "../core/values";
import type { BehaviourTracker, FormattedRecord, LogRecord } from "../types";
import { pageSpm, partCount, withPageSpm } from "./spm";

const maxSpmParts = 4;

/** A copy of the record with its whole spm, and with the parameters that every record has. */
export function formatRecord(tracker: BehaviourTracker, build: Build, record: LogRecord): FormattedRecord {
  // The common parameters come last and replace the caller's of the same name. Those that are
  // undefined were dropped before, so they erase nothing.
  const params = { ...asRecord(record.param4), ...commonParams(tracker, build) };
  return {
    ...record,
    ...completeSpm(tracker, record),
    param4: build.withPageParams(params, tracker.mdata),
  };
}

function completeSpm(tracker: BehaviourTracker, { seedId, spmId, param2 }: LogRecord) {
  const given = asString(spmId);
  if (!given || !pageSpm(tracker)) return { spmId: undefined, param2 };
  const isPageView = seedId === tracker.seedIdCfg.pageSeedId;
  // Too long to be an spm: "a.b.c.d.e" has five parts, so it moves to param2 and the record goes
  // without an spmId. Page views skip this test.
  if (!isPageView && partCount(given) > maxSpmParts) return { spmId: undefined, param2: given };
  const spm = isPageView ? given : withPageSpm(tracker, given);
  return { spmId: spm, param2: param2 || spm };
}

const commonParams = (tracker: BehaviourTracker, build: Build) =>
  definedMembers({
    version: tracker.version,
    mBizScenario: tracker.bizScenario,
    mPageState: tracker.state,
    role_id: build.roleParam(tracker),
    fullURL: tracker.fullURL || location.href,
    ref: tracker.refUrl,
    clientID: tracker.clientId,
    chInfo: tracker.chInfo || undefined,
    dtRelayMonitor: tracker.dtRelayMonitor || undefined,
    ...spmParams(tracker),
  });

export const spmParams = ({ _spmId, _refSpm }: BehaviourTracker) => ({
  ...(_spmId && { _spmId }),
  ...(_refSpm && { _refSpm }),
});
