/*
 * Sends records at once or holds them back, depending on their spm and action. remoteLog formats
 * each record; single exposures of blocks wait in one queue, and mergeable ones are gathered into
 * batches that enter another. Both queues start to drain after a time without new exposures, one
 * record per tick and sender. The queues, timers and flags belong to one sendOperations call, and
 * whatever is still held goes out when the visitor leaves.
 */
import { whenLeaving } from "../../../../shared/departure";
import { withoutSecrets } from "../../../../shared/reporting/credential-removal";
import { asString, copyOf, isObject } from "../../../../shared/values/objects";
import { quietly } from "../../../common/quietly";
import type { Build } from "../builds";
import { runBeforeHooks } from "../core/hooks";
import type { LogRecord, Methods, Plugin, SendOperations } from "../types";
import { formatRecord, spmParams } from "./format";
import { setUpIdentity } from "./identity";
import { sendLine } from "./line";
import { createExposureMerger } from "./merged-exposures";
import { partCount } from "./spm";

/** The first plugin. Ids and references are set up before any command that is queued after it. */
export const recordMode: Plugin = (tracker, done) => {
  tracker.call("init");
  done();
};

/** a.b.c: scrolling brings many blocks into view at once, so their exposures are paced. */
const blockSpmParts = 3;

export function sendOperations(build: Build): Methods<SendOperations> {
  let isSetUp = false;
  const exposures: LogRecord[] = [];
  const afterExposures = createQuietTimer();
  const merger = createExposureMerger();
  const mergedExposures: LogRecord[] = [];
  const afterMergedExposures = createQuietTimer();
  let isSendingMerged = false;

  return {
    init() {
      if (isSetUp) return;
      // Set before the setup, because that calls set, whose hooks may log something and so come
      // back here.
      isSetUp = true;
      setUpIdentity(this);
      whenLeaving(() => {
        // All three stores are emptied, so a timer that still fires finds nothing to send twice.
        // There is no pacing here, as later ticks may not come.
        const held = [...exposures.splice(0), ...mergedExposures.splice(0), ...merger.closeBatch()];
        for (const record of held) quietly(() => sendLine(this, record), console.warn);
      });
    },

    remoteLog(given) {
      if (!isObject(given)) return;
      // Covers a record that is logged before recordMode has run; later calls return at once.
      this.init();
      const record = formatRecord(this, build, given);
      const { actionId, spmId = "" } = record;
      // Counts the completed spm: a.b.c is held back, while a.b.c.d is sent immediately even if it
      // is an exposure.
      const isOfBlock = partCount(spmId) === blockSpmParts;
      if (isOfBlock && actionId === "mergeExpose") {
        merger.add(spmId, record);
        // Each new item restarts the wait, so a burst of items ends up in one batch.
        afterMergedExposures(this._wap_interval, () => {
          mergedExposures.push(...merger.closeBatch());
          this.sendMergeExpose();
        });
      } else if (isOfBlock && actionId === "exposure") {
        exposures.push(record);
        afterExposures(this._wap_intervalEx, () => this.sendExpose());
      } else sendLine(this, record);
    },

    // Each call starts one more sender, so a long queue drains faster.
    sendExpose() {
      const sender = setInterval(() => {
        const record = exposures.shift();
        // Senders share the queue, and each stops at its first tick that finds it empty.
        if (record) quietly(() => sendLine(this, record), console.warn);
        else clearInterval(sender);
      }, this._wap_intervalEx);
    },

    sendMergeExpose() {
      // Unlike sendExpose, one sender at a time is enough: it takes from the shared queue, so
      // records added meanwhile are sent by it too.
      if (isSendingMerged) return;
      isSendingMerged = true;
      const sender = setInterval(() => {
        const record = mergedExposures.shift();
        if (record) quietly(() => sendLine(this, record), console.warn);
        isSendingMerged = mergedExposures.length > 0;
        if (!isSendingMerged) clearInterval(sender);
      }, this._wap_interval);
    },

    send(eventId, given, spmId) {
      const actionId = asString(eventId) || "clicked";
      const params = copyOf(given);
      runBeforeHooks(this, "send", params);
      // This record skips formatRecord, so it lacks the common parameters and gets just the page's
      // spm values. Text is cleaned here because sendLine cleans only objects.
      const record = {
        spmId: spmId || `${this.spmAPos}.${this.spmBPos}`,
        actionId,
        param4: typeof given === "string" ? withoutSecrets(given) : { ...params, ...spmParams(this) },
      };
      // A numeric id such as "123" takes the build's event layout. "clicked" is not a number, so
      // undefined is passed and sendLine uses its default layout.
      sendLine(this, record, Number.isNaN(Number(actionId)) ? undefined : build.eventLine);
    },
  };
}

/** Each call replaces the one before: only the last runs, after its time of quiet. */
function createQuietTimer() {
  // Kept by the returned function, so the two kinds of exposure don't cancel each other's wait.
  let timer: number | undefined;
  return (quietMs: number, callback: () => void) => {
    clearTimeout(timer);
    timer = window.setTimeout(callback, quietMs);
  };
}
