/*
 * Puts tracking functions on the page, backed by three channels that share one transport, one set
 * of sampling rates and one store for unsent items. A tracking call builds a point and puts it
 * into the merged or the full queue of its channel, which sends it later; the `Ime` forms flush at
 * once. Uncaught errors take the same path through `batTrack`.
 */
import type { ChannelName, CodeTracker, TrackPoint } from "../../platform/contracts/code-tracker";
import { type ChannelContext, CodeTrackChannel } from "./channel";
import { watchErrors } from "./error-hooks";
import { loadSampling } from "./remote-sampling";
import { createStepTimer, rootStep } from "./steps";
import { Transport } from "./transport";
import { openUnsentStore } from "./unsent-store";

const defaultStartDelayMs = 1500;
const defaultFlushIntervalMs = 5000;
/** A page can raise errors by the thousand, and the first ones tell most. What it tracks itself has no limit. */
const maxWaitingErrors = 1000;

/** Puts the three channels and their functions on the page, unless it has a `batTrack` already. */
export function installCodeTracker() {
  // A second run would bind another set of triggers and timers to the same global queues.
  if (typeof window.batTrack === "function") return;
  const transport = new Transport();
  const context: ChannelContext = {
    transport,
    unsent: openUnsentStore(),
    sampling: loadSampling(window.batSamplingFile),
    startDelayMs: window.batIntervalAfterOnload ?? defaultStartDelayMs,
    flushIntervalMs: window.batIntervalPageLiving || defaultFlushIntervalMs,
  };
  window.setBatSpm = window.setCtkSpm = (spm) => {
    // The channels share this transport, so the override holds for the messages of all three from
    // the next send on.
    transport.spmOverride = spm;
  };
  window.setBatProxy = window.setCtkProxy = (proxy) => {
    transport.proxy = proxy ?? "";
  };

  const bat = new CodeTrackChannel("bat", context);
  const tes = new CodeTrackChannel("tes", context);
  const dom = new CodeTrackChannel("dom", context);
  const timeStep = createStepTimer();

  const batTrack: CodeTracker["batTrack"] = (key, parent, options) => {
    if (typeof key !== "string") return;
    const { module, fields, isError } = timeStep(key, parent, options);
    // The first element is just the merge key and isn't sent, which is why `fields` holds the
    // step's key again. Step "load" with module "cart" merges under "load_cart", without a module
    // under "load_".
    enqueue(bat, [`${key}_${module}`, ...fields], isError);
  };
  publish(bat, batTrack);
  publish(tes, (mergeKey: string, fields?: unknown[], full?: boolean) => {
    // `concat` makes a new array, so the caller's `fields` stays as it was.
    if (mergeKey) enqueue(tes, [mergeKey as unknown].concat(fields ?? []), full);
  });
  publish(dom, (a: unknown, b: unknown = "", c: unknown = "", d: unknown = "", full?: boolean) => {
    // With `a` alone the merge key keeps its separators: "x" gives "x___".
    enqueue(dom, [`${a}_${b}_${c}_${d}`, a, b, c, d], full);
  });

  watchErrors((msg) => {
    // Errors go to the full queue, so its length is the one to check. Points restored from an
    // earlier visit count too, and a flush makes room again.
    if (bat.fullQueue.length < maxWaitingErrors) batTrack("jserror", rootStep, { type: "error", msg });
  });
  // Sets the time from which steps with an unknown parent are measured.
  batTrack(rootStep);
  window.batIns = { bat, tes, dom };
}

function enqueue(channel: CodeTrackChannel, point: TrackPoint, isFull?: boolean) {
  if (isFull) channel.pushFull(point);
  else channel.push(point);
}

/** Defines a channel's tracking function, and the form of it that sends at once. */
function publish(channel: CodeTrackChannel, track: CodeTracker[`${ChannelName}Track`]) {
  channel.sender = track;
  Object.assign(window, {
    [`${channel.name}Track`]: track,
    [`${channel.name}TrackIme`](...args: unknown[]) {
      // The point must be queued before the flush to leave with it. The flush sends whatever else
      // waits in both queues of this channel.
      Reflect.apply(track, undefined, args);
      channel.sendQueue();
    },
  });
}
