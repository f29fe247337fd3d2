import release from "release:code-tracker";
import type { ChannelName, CodeTracker, TrackPoint } from "../../platform/contracts/code-tracker";
import { whenContainerReady } from "../../shared/apps/container-ready";
import { whenLoaded } from "../../shared/async/page-ready";
import { attempt, guarded } from "../../shared/guarded";
import { codeTrackChecksums } from "../../shared/settings/error-reporting";
import { asArray, type UnknownRecord } from "../../shared/values/objects";
import { fullMessage, maxMessageLength, normalMessage } from "./messages";
import { formatQueue, mergeQueue } from "./queue-items";
import type { Sampling } from "./remote-sampling";
import type { Transport } from "./transport";
import type { UnsentStore } from "./unsent-store";

/** What the channels of a page share. */
export interface ChannelContext {
  transport: Transport;
  sampling: Sampling;
  unsent: UnsentStore;
  /** From the page's readiness to the start of periodic flushing. */
  startDelayMs: number;
  flushIntervalMs: number;
}

type Listener = () => void;

const logPaths = { bat: "/codetrack.1.1", tes: "/codetrack.1.3", dom: "/codetrack.1.4" };
const readyDelayMs = 10;
/** A page can track by the thousand. */
const maxQueuedPoints = 1000;
const windowTriggers = ["blur", "beforeunload", "pagehide"];
const documentTriggers = [
  "BZQ.Event.APP.Background",
  "pause",
  "visibilitychange",
  "webkitvisibilitychange",
  "mozvisibilitychange",
  "msvisibilitychange",
];

/** Two queues, and when they are sent. Pages reach the channels through `batIns`, so the members' names are fixed. */
export class CodeTrackChannel {
  readonly version = release;
  readonly name: ChannelName;
  readonly api: string;
  readonly chksum: string;
  readonly queueName: `${ChannelName}_queue`;
  readonly fullQueueName: `${ChannelName}_full_queue`;
  sender?: CodeTracker[`${ChannelName}Track`];
  /** Merged by key; what doesn't fit into a message is dropped. */
  queue: unknown[] = [];
  /** Sent one by one, in order; what doesn't fit waits, if need be for the next visit. */
  fullQueue: unknown[] = [];
  /** Further parameters of every message. */
  extra: UnknownRecord = {};
  onloadFns: Listener[] = [];
  unloadFns: Listener[] = [];
  windowOnloaded = false;
  sendingTask: ReturnType<typeof setTimeout> | undefined;
  private readonly context: ChannelContext;

  constructor(name: ChannelName, context: ChannelContext) {
    this.name = name;
    this.context = context;
    this.api = logPaths[name];
    this.chksum = codeTrackChecksums[name];
    this.queueName = `${name}_queue`;
    this.fullQueueName = `${name}_full_queue`;
    this.bindEvent();
    this.setQueue(asArray(window[this.queueName]));
    this.setFullQueue([...context.unsent.load(this.fullQueueName), ...asArray(window[this.fullQueueName])]);
  }

  // Queues and parameters

  push(point: TrackPoint) {
    this.queue.push(point);
    // Half of the room at least is free again, so that points are merged only now and then.
    if (this.queue.length > maxQueuedPoints)
      this.setQueue(mergeQueue(this.queue).slice(0, maxQueuedPoints / 2));
  }

  pushFull(point: TrackPoint) {
    this.fullQueue.push(point);
  }

  setQueue(items: unknown[]) {
    window[this.queueName] = this.queue = items;
  }

  setFullQueue(items: unknown[], persist?: boolean) {
    window[this.fullQueueName] = this.fullQueue = items;
    if (persist) this.context.unsent.save(this.fullQueueName, items);
  }

  formatQueue = formatQueue;
  mergeQueue = mergeQueue;

  mergeExtra(fields: UnknownRecord) {
    Object.assign(this.extra, fields);
  }

  replaceExtra(fields: UnknownRecord) {
    this.extra = { ...fields };
  }

  // When to flush

  addOnloadListener(listener: Listener) {
    this.onloadFns.push(listener);
  }

  removeOnloadListener(listener: Listener) {
    removeFirst(this.onloadFns, listener);
  }

  addUnloadListener(listener: Listener) {
    this.unloadFns.push(listener);
  }

  removeUnloadListener(listener: Listener) {
    removeFirst(this.unloadFns, listener);
  }

  bindEvent() {
    const onReady = () => {
      runOnce(this.onloadFns);
      this.windowOnloaded = true;
      setTimeout(() => this.waitSendStart(), this.context.startDelayMs);
    };
    if (window.__breezel__) whenContainerReady(onReady);
    else whenLoaded(() => setTimeout(onReady, readyDelayMs));

    const onTrigger = () => {
      runOnce(this.unloadFns);
      this.sendQueue();
    };
    for (const type of windowTriggers) window.addEventListener(type, onTrigger);
    for (const type of documentTriggers) document.addEventListener(type, onTrigger);
  }

  waitSendStart() {
    this.context.sampling.whenKnown(() => this.sendStart());
  }

  sendStart() {
    if (this.sendingTask) return;
    const { flushIntervalMs } = this.context;
    const flush = () => {
      this.sendQueue();
      this.sendingTask = undefined;
      this.waitSendStart();
    };
    this.sendingTask = setTimeout(() => {
      if (typeof requestIdleCallback === "function") requestIdleCallback(flush, { timeout: flushIntervalMs });
      else flush();
    }, flushIntervalMs);
  }

  // Flushing. A queue is replaced before its message leaves: the page logger's hooks may track again.

  sendQueue() {
    this.sendNormalQueue();
    this.sendFullQueue();
  }

  sendNormalQueue() {
    if (!this.queue.length) return;
    const message = normalMessage(this.queue, this.context.sampling.rateIn("normal"));
    this.setQueue([]);
    this.trySend(message);
  }

  sendFullQueue() {
    if (!this.fullQueue.length) return;
    const { sampling, transport } = this.context;
    const maxLength = transport.usesPost ? Number.POSITIVE_INFINITY : maxMessageLength;
    const { message, rest } = fullMessage(this.fullQueue, sampling.rateIn("full"), maxLength);
    this.setFullQueue(rest, true);
    this.trySend(message);
  }

  trySend(message: string) {
    if (navigator.onLine === false)
      window.addEventListener("online", () => this.send(message), { once: true });
    else this.send(message);
  }

  send(message: string) {
    attempt(() => this.context.transport.send(this.api, message, this.extra));
  }
}

function removeFirst(listeners: Listener[], listener: Listener) {
  const index = listeners.indexOf(listener);
  if (index >= 0) listeners.splice(index, 1);
}

function runOnce(listeners: Listener[]) {
  for (const listener of listeners.splice(0)) guarded(listener, undefined);
}
