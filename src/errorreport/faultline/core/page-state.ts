// What all reporter instances of a page share.

import { globalsByName } from "../../../shared/runtime";
import type { Build } from "../build";
import { quietly } from "./debug";
import type { LogRecord } from "./log-record";

const modes = ["PRELOAD", "NORMAL", "INTERACT"] as const;

let mode: (typeof modes)[number] = "NORMAL";

/** PRELOAD while the page is prerendered; INTERACT when the page itself marks the end of its first screen. */
export const getMode = () => mode;

export let build: Build;

/** The fields that all records of this page share. */
export let commonFields: LogRecord;

/** Values for the page-view record, under the names that pages use with `set`. Times are milliseconds. */
interface Store {
  /** The navigation start, since the epoch. */
  timeOrigin: number;
  /** When the page said that it is usable. */
  interactive?: number;
  /** The first-screen paint time, and how its detection ended. */
  fsp?: number;
  sfsp_type?: number;
  /** When the progressive container began to open the page. */
  tavrix0?: number;
  /** The older builds' description of the page at its first screen, as JSON. */
  pageOverview?: string;
  [key: string]: unknown;
}

export const store: Store = { timeOrigin: 0 };

export function selectBuild(selected: Build) {
  build = selected;
  store.timeOrigin = Math.floor(build.navigationStart());
  commonFields = build.pageFields();
}

export function getSDKVersion() {
  // A side effect that pages may rely on: scripts bundled for Node read `process` without checking for it.
  globalsByName.process ||= {};
  return build.version;
}

/** The event channels, with what their subscribers are passed. */
interface Channels {
  _change_mode: [];
  _page_unload: [];
  _fsp_canvas: [markTime: number];
  "faultline:watch": [record: LogRecord];
}

type Handler<Name extends keyof Channels> = (...args: Channels[Name]) => void;
const subscribers: { [Name in keyof Channels]: Handler<Name>[] } = {
  _change_mode: [],
  _page_unload: [],
  _fsp_canvas: [],
  "faultline:watch": [],
};

export function subscribe<Name extends keyof Channels>(name: Name, handler: Handler<Name>) {
  if (typeof handler !== "function") throw new Error("event handler must be a function.");
  subscribers[name].push(handler);
}

export function broadcast<Name extends keyof Channels>(name: Name, ...args: Channels[Name]) {
  for (const handler of subscribers[name]) quietly(() => handler(...args));
}

export function changeMode(value: unknown) {
  const name = String(value || "normal").toUpperCase();
  const next = modes.find((known) => known === name);
  if (next && next !== mode) {
    mode = next;
    broadcast("_change_mode");
  }
}
