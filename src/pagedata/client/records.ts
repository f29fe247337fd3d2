/*
 * Collects what happens while screens load and passes it to the page's trackers. Exposure records
 * wait in a queue until the page announces its first screen, then go out in order. The status
 * tracker gathers steps such as "first", "self" and "suc" in one list that is sent and emptied
 * together, and reports missing fields and fallback modules as errors.
 */
import { attempt } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import { isTrue } from "../../shared/values/flags";
import { asArray, asRecord, type UnknownRecord } from "../../shared/values/objects";
import type { Screen } from "../read-document";
import type { ClientBuild } from "./builds";
import type { PageCtx } from "./types";
import { isWeb } from "./visitor";

type LogRecord = Parameters<PageCtx["tracker"]["tallyx"]>;
type Status = "first" | "fellow" | "prefetch" | "self" | "bottom" | "suc" | "fail" | "timeout";

const timeBucketMs = 50;

/** Keeps records off the network until the first screen is ready. */
export class QueuedLogger {
  private queue: LogRecord[] = [];
  private isReady = false;

  constructor() {
    globalScope.addEventListener?.("onFirstScreenReady", () => {
      // Set before the queue is emptied; otherwise each record would be queued again.
      this.isReady = true;
      for (const record of this.queue.splice(0)) this.tallyx(...record);
    });
  }

  tallyx(...record: LogRecord) {
    // Guarded, so a recorder that fails can't break the code that reports. With no recorder on the
    // page, the record is dropped.
    if (this.isReady) attempt(() => globalScope.tallyx?.record?.(...record));
    else this.queue.push(record);
  }
}

/** Reports which sources a screen took, how long the service needed, and what came from fallbacks. */
export class DataStatusTracker {
  private statusArr: Status[] = [];

  constructor(
    private build: ClientBuild,
    private ctx: Pick<PageCtx, "tracker" | "bat">,
  ) {}

  addStatus(status: Status) {
    this.statusArr.push(status);
    return this;
  }

  sendStatus() {
    // Taking all entries out leaves an empty list for the next screen. The first one names the
    // phase: "first", "self", "suc" gives the phase "first" and the status "self-suc".
    const [phase, ...steps]: string[] = this.statusArr.splice(0);
    if (!phase) return;
    if (this.build.namesHostInStatus) {
      steps.push(isWeb() ? "wb" : "nx", globalScope.__pageCreatePlatform === "ark-act" ? "ark" : "unknown");
    }
    this.ctx.tracker.tallyx(`/hippalon.jumbrel.${phase}`, "EXP", `status=${steps.join("-")}`, "GET");
  }

  sendRequestTime({ pageUrlParams, pageUrlObj }: PageCtx, kind: "first" | "fellow", durationMs: number) {
    // Rounds down to the bucket's start: 137 ms leaves a remainder of 37 and is reported as 100.
    const timeScope = durationMs - (durationMs % timeBucketMs);
    const hallId = pageUrlParams.zvh_pid || pageUrlObj?.hostname;
    this.ctx.tracker.tallyx(
      `/hippalon.jumbrelrt.${kind}`,
      "EXP",
      `timeScope=${timeScope}&hallId=${hallId}`,
      "GET",
    );
  }

  /** Reports a first screen that is missing, or lacks a member that pages count on. */
  reportMissingFields(document: UnknownRecord | undefined, url: string) {
    const { pageInfo, modules, data, seed, seedLoadedMods, resultValue } = document ?? {};
    if (pageInfo && modules && seedLoadedMods && data) return;
    const presence = Object.entries({ pageInfo, data, modules, seed }).map(
      ([key, value]) => `${key} succ:${!!value}`,
    );
    const msg = document ? presence.join(" ; ") : "jumbrel no data";
    const { error, success } = asRecord(resultValue);
    // The dashboards know it by this spelling.
    const name = "jumbrelMissingKeyFIleds";
    // Reads the steps without removing them, so they can still be sent as a status.
    const subject = `${name}-${this.statusArr.join("-")}`;
    this.tesTrack(name, [name, "error", subject, "jumbrel fail", { msg, url, error, success }]);
  }

  reportDataBottom({
    sysInfo,
    traceId = "",
    failApp,
    serverBottomApp,
    isBottomData,
    data,
    sequence,
  }: Screen) {
    const suffix = isTrue(sysInfo?.isOrvqIntranet) ? ".intranet" : "";
    const report = (kind: string, subject: unknown) =>
      this.tesTrack("data-service-page", [kind, "error", `${subject}${suffix}`, "", { traceId }]);
    const isFallback = isTrue(isBottomData);
    // With "m1.a" failed and "m1.a" and "m2.b" as server fallbacks, m1 is reported once as
    // feBottom and m2 as serverBottom.
    const failed = moduleIdsOf(failApp);
    for (const id of failed) report("bottom-module", `${id}.feBottom`);
    if (isFallback) report("bottom-page", sequence);
    // In a whole fallback page every module with data counts, not just the listed paths.
    for (const id of isFallback ? Object.keys(data ?? {}) : moduleIdsOf(serverBottomApp)) {
      if (!failed.has(id)) report("bottom-module", `${id}.serverBottom`);
    }
  }

  private tesTrack(name: string, fields: unknown[]) {
    attempt(() => this.ctx.bat.tesTrack(name, fields, true));
  }
}

/** The modules that "<moduleId>.<key>" paths lead into. */
function moduleIdsOf(paths: unknown) {
  // A set, because several keys of one module should give one report.
  const ids = new Set<string>();
  for (const path of asArray(paths)) {
    const [id = "", key] = String(path).split(".");
    // A path without a key, such as "m1", names no slot and is ignored.
    if (key !== undefined) ids.add(id);
  }
  return ids;
}
