import { whenUnloading } from "../../../../shared/departure";
import { attempt } from "../../../../shared/guarded";
import { type GuardedStorage, localStore, sessionStore } from "../../../../shared/storage";
import { asRecord, asString } from "../../../../shared/values/objects";
import { randomUuid } from "../../../../shared/values/random-ids";
import { pageNameStorage } from "../../name-storage";
import { documentMarks, pageParam } from "../core/page-params";
import type { BehaviourTracker } from "../types";
import { pageSpm } from "./spm";

/** What a page learns from the one before it: by its query, or else by the window's name. */
const references = ["srcSpm", "referPageId", "dtRelayMonitor", "referSPM"] as const;
type Reference = (typeof references)[number];
const keyOf = (reference: Reference) => `PATHLO_REF_${reference}`;

const newId = () => `${randomUuid()}_${Date.now()}`;

export function setUpIdentity(tracker: BehaviourTracker) {
  tracker.set({
    // Where storage is refused, the session is this page. A client id that can't last would count one visitor as many.
    sessionId: storedId(sessionStore, tracker.sessionIdKey) ?? newId(),
    clientId: storedId(localStore, tracker.clientIdKey),
  });
  tracker.get("pageId");
  if (!tracker.chInfo) tracker.set({ chInfo: pageParam("chInfo") || pageParam("chinfo") });
  readReferences(tracker);
  if (!tracker.ignoreNameStorage) leaveReferences(tracker);
}

function storedId(store: GuardedStorage, key: string) {
  const known = store.get(key);
  if (known) return known;
  const id = newId();
  return store.set(key, id) ? id : undefined;
}

/** Made on first use, and shared with the page's other scripts through `_pathlo_loader_cfg`. */
export function pageId(tracker: BehaviourTracker) {
  if (tracker.pageId) return tracker.pageId;
  const config = asRecord(window._pathlo_loader_cfg);
  const { spmA, spmB } = documentMarks();
  const pageId = asString(config.pageId) || `${spmA && spmB ? `${spmA}.${spmB}` : "-"}_${newId()}`;
  // The page's own object, unless that is frozen.
  window._pathlo_loader_cfg = attempt(() => Object.assign(config, { pageId })) ?? { ...config, pageId };
  tracker.set({ pageId });
  return pageId;
}

function readReferences(tracker: BehaviourTracker) {
  for (const reference of references) {
    const value = pageParam(reference) || pageNameStorage().getItem(keyOf(reference));
    if (value) tracker.set({ [reference]: value });
  }
  const { srcSpm, referPageId } = tracker;
  if (srcSpm && referPageId) tracker.set({ ref: `${srcSpm}|${referPageId}` });
}

function leaveReferences(tracker: BehaviourTracker) {
  const leave = (reference: Reference, value?: string) => {
    if (value) pageNameStorage().setItem(keyOf(reference), value);
  };
  leave("referPageId", tracker.pageId);
  leave("dtRelayMonitor", tracker.dtRelayMonitor);
  // Now too: after the back button, the next page may not get what is written on leaving.
  leave("referSPM", pageSpm(tracker));
  whenUnloading(() => {
    leave("referSPM", pageSpm(tracker));
    leave("srcSpm", tracker.lastClkSpm);
  });
}
