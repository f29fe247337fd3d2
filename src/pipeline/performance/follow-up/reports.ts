// What follows a timing record: reports for the app's container, and for the people who tune the pages.
import { attempt } from "../../../shared/guarded";
import { localStore } from "../../../shared/storage";
import type { Store } from "../../engine/ability-context";
import type { Stamps, TimingRecord } from "../first-screen-record";
import {
  clearBundle,
  hasStaleMenu,
  hasStaleVersion,
  mayClearBundle,
  prefetchResources,
} from "./cache-upkeep";
import { traceEarlier, traceToContainer } from "./container-trace";
import { runDeveloperHooks, showLogView, uploadTestRun } from "./developer-hooks";

export function sendReports(record: TimingRecord, stamps: Stamps, store: Store) {
  const traced = traceToContainer(record, stamps);
  attempt(() => runDeveloperHooks(record, store), console.error);
  traced
    .then(() => {
      if (mayClearBundle() && (hasStaleVersion() || hasStaleMenu())) {
        clearBundle((error) => console.error("[fail]clear-mf-cache", error));
      }
      prefetchResources(record.dl);
    })
    .catch(console.error);
}

export function sendEarlierReports(record: TimingRecord, stamps: Stamps, store: Store) {
  if (mayClearBundle() && hasStaleVersion()) clearBundle(() => console.error("[fail]clear-mf-cache"));
  if (record.dl) localStore.set("__ARK_DEVICELEVEL__", String(record.dl));
  if (location.href.includes("log_view=1")) showLogView(record, store);
  traceEarlier(record, stamps)
    .then((hasRun) => hasRun && uploadTestRun())
    .catch(console.error);
}
