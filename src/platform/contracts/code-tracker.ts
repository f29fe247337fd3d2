// The code tracker as other scripts see it. Its code is in src/errorreport/code-tracker.

export interface StepOptions {
  module?: string;
  /** "error" keeps the step apart: it is never merged with others, and outlives the page if it can't be sent. */
  type?: string;
  msg?: unknown;
  version?: string;
}

/** A merge key, which is not sent, and the fields of a record. */
export type TrackPoint = unknown[];

/** The module `@orvq/mui-bat/index`; each member is also a global. The `…Ime` forms send at once. */
export interface CodeTracker {
  /** A named step of page code, timed from its parent step. */
  batTrack(key: string, parent?: string | StepOptions | null, options?: StepOptions): void;
  /** Experience statistics. Records with the same merge key are counted, unless they are `full`. */
  tesTrack(mergeKey: string, fields?: unknown[], full?: boolean): void;
  domTrack(a: unknown, b?: unknown, c?: unknown, d?: unknown, full?: boolean): void;
  batTrackIme: CodeTracker["batTrack"];
  tesTrackIme: CodeTracker["tesTrack"];
  domTrackIme: CodeTracker["domTrack"];
  /** Fixes the position code `a.b` of all later messages. */
  setBatSpm(spm: string): void;
  setCtkSpm: CodeTracker["setBatSpm"];
  setBatProxy(proxy: string): void;
  setCtkProxy: CodeTracker["setBatProxy"];
}

export type ChannelName = "bat" | "tes" | "dom";

/** What other areas use of a channel in `batIns`. */
export interface TrackChannel {
  /** Further parameters of all later messages. */
  mergeExtra(fields: Record<string, unknown>): void;
}

/** The queues, which a page may create and fill before the tracker is there. */
export type TrackQueues = { [Name in `${ChannelName}_queue` | `${ChannelName}_full_queue`]?: unknown[] };

/** Globals that the tracker reads once, when it installs itself. */
export interface CodeTrackerSettings {
  /** URL of a script with sampling rates; its last segment names the function that it calls. */
  batSamplingFile?: string;
  batUsePost?: boolean;
  batIntervalAfterOnload?: number;
  batIntervalPageLiving?: number;
  batProxy?: string;
}
