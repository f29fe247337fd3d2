/*
 * Gathers records and posts them in batches. `put` adds to the queue and signals; the signal does
 * nothing during the opening freeze, then either sends a full queue or restarts a short timer.
 * Both ways end in `clearQueue`, while instant records go straight to `sendTrackBatch`.
 */
import { attempt } from "../../shared/guarded";
import { cleanRecord } from "../../shared/reporting/credential-removal";
import { finiteJson } from "../../shared/reporting/finite-json";
import type { UnknownRecord } from "../../shared/values/objects";
import { defaultApiVersion, postLogs } from "./track-request";

/** Keeps the logs out of the way of the page's own requests at its start. */
const freezeMs = 10_000;
const quietMs = 200;
const fullLength = 64;
const mergedTopic = "@nimbrel/logger-nlgq/merged";

type TopicRecord = UnknownRecord & { __topic__: string };

/** Makes one request of a burst of records. Those that wait when the page is left are lost. */
export class TrackQueue {
  private queue: TopicRecord[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;
  private frozen = true;
  private readonly trackUrl: string;
  private readonly apiVersion: string;

  constructor(trackUrl: string, apiVersion?: string) {
    this.trackUrl = trackUrl;
    this.apiVersion = apiVersion || defaultApiVersion;
    // Records gather without limit until this runs. If 64 or more wait by then they leave at once,
    // fewer after another 200 ms.
    setTimeout(() => {
      this.frozen = false;
      this.signalSend();
    }, freezeMs);
  }

  put(topic: string, fields: UnknownRecord, instant?: boolean) {
    // The topic is written last so that a field of the same name cannot replace it.
    const record = { ...fields, __topic__: topic };
    // This skips the freeze as well, so an instant record can overtake earlier ones.
    if (instant) sendTrackBatch(this.trackUrl, this.apiVersion, [record]);
    else {
      this.queue.push(record);
      this.signalSend();
    }
  }

  private signalSend() {
    if (!this.queue.length || this.frozen) return;
    if (this.queue.length >= fullLength) this.clearQueue();
    else this.resetTimer();
  }

  private resetTimer() {
    // Each new record restarts the wait, so a steady trickle is held back until the queue is full.
    this.clearTimer();
    this.timer = setTimeout(() => this.clearQueue(), quietMs);
  }

  private clearTimer() {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private clearQueue() {
    this.clearTimer();
    // `splice(0)` empties the queue while handing it over, so no record is sent twice.
    sendTrackBatch(this.trackUrl, this.apiVersion, this.queue.splice(0));
  }
}

function sendTrackBatch(trackUrl: string, apiVersion: string, records: TopicRecord[]) {
  const [first, second] = records;
  // An empty batch sends nothing. Several records share the merged topic, and each keeps its own
  // in `TOPIC`.
  if (first)
    attempt(() => postLogs(trackUrl, second ? mergedTopic : first.__topic__, records.map(toLog), apiVersion));
}

/** The service takes only strings. They leave without credentials. */
function toLog(record: TopicRecord) {
  const log: Record<string, string | undefined> = {};
  for (const [name, value] of Object.entries(record)) {
    // The comparisons are explicit because 0 and false must be logged.
    if (value !== "" && value !== null && value !== undefined) log[name] = toText(value);
  }
  return { ...cleanRecord(log), TOPIC: log.__topic__ };
}

function toText(value: unknown) {
  if (["string", "number", "boolean"].includes(typeof value)) return String(value);
  return finiteJson(value) ?? (typeof value === "function" ? undefined : "TypeError: cyclic object value");
}
