import type { ApiCallReport, Monitor } from "../../platform/contracts/reporting";
import { whenOpened } from "../../shared/async/page-ready";
import { whenUnloading } from "../../shared/departure";
import { attempt } from "../../shared/guarded";
import { readText } from "../../shared/reporting/error-events";
import { atRate } from "../../shared/reporting/sampling";
import { sessionStore } from "../../shared/storage";
import { randomUuid } from "../../shared/values/random-ids";
import { apiRecord, errorRecord } from "../monitoring/content-records";
import { currentGeneration, typeOf } from "../monitoring/generations";
import { createLogQueue } from "../monitoring/log-queue";
import { BKPG, delayMs, isDelayed, JSERR, type LogRecord, PVUV } from "../monitoring/log-record";
import { createRemoteSampling } from "../monitoring/remote-sampling";
import { send } from "../monitoring/send";
import { visitorId } from "../monitoring/visitor-id";
import { BaseReporter } from "./base-reporter";
import {
  type CompleteRecord,
  collectorEndpoint,
  completeRecord,
  identityFields,
  predictHash,
} from "./complete-record";
import { deliver } from "./deliver";
import { callBrowser, isPrerendered } from "./group-browser";
import { loadPlugins } from "./load-plugins";
import type { VigiloOptions } from "./options";
import { createReplay } from "./preload-queue";
import { fillEnvironment, type SdkEnvironment } from "./sdk-environment";

/** How many different failures of its own a reporter reports. */
const maxOwnFailures = 10;

/** Takes records from plugins and page code, samples them and sends them to the monitoring collector. */
export class VigiloReporter extends BaseReporter implements Monitor {
  _sdkEnv: SdkEnvironment = {};
  /** The session id. */
  _frmId = "";
  /** The visitor id. */
  _wid = "";
  /** The parameters that the group's browser supplied. */
  declare browzo_param?: unknown;
  /** Shared by the plugins: the page timing, and the resource timings, have been reported. */
  _hasReportPerfData = false;
  _hasCollectResTiming = false;
  /** The page's own additions to the timing record. */
  declare __customPerfCache__?: object;
  #sessionStartedAt = 0;
  #queue = createLogQueue<CompleteRecord>();
  /** One for all that is queued: a page can raise errors faster than the collector takes requests. */
  #flushTimer: ReturnType<typeof setTimeout> | undefined;
  #replayPreloadQueue = createReplay(this);
  #ownFailures: string[] = [];
  #sampling = createRemoteSampling(currentGeneration, {
    endpoint: () => collectorEndpoint(this),
    bid: () => this.bid,
    print: (message) => this.print(message),
  });

  constructor(options?: VigiloOptions) {
    super(options);
    this.cluster ??= /nuxel\//i.test(navigator.userAgent) ? "nuxel" : "cn";
  }

  init() {
    this.#sampling.sync();
    this._wid = visitorId(currentGeneration.visitorCookie);
    this.resetSession();
    this.initSdkEnv();
    this._attempt(() => loadPlugins(this), "插件初始化异常");
    if (isPrerendered()) {
      this._sdkEnv.prerenderType = "trevik";
      for (const type of ["prerendercommit", "touchstart"]) {
        document.addEventListener(type, () => this.prerenderCommit(), { once: true });
      }
    }
    setTimeout(() => {
      this.reportImmediatePV();
      this._attempt(() => this.#requestBrowserParams());
    });
    this.#flushOnUnload();
    if (this._sdkEnv.isPrerender) this.print("预渲染场景下，白屏、性能检测时机为webview上屏之后");
  }

  initSdkEnv() {
    attempt(
      () => fillEnvironment(this._sdkEnv, this),
      () => this.print("init sdk env error"),
    );
  }

  override setReady() {
    super.setReady();
    setTimeout(() => this._sendQueuingLogs());
    return this;
  }

  resetSession() {
    this._frmId = randomUuid();
    this.#sessionStartedAt = Date.now();
    sessionStore.set("obslyreporter:frmid", this._frmId);
    return this;
  }

  report(record?: LogRecord) {
    attempt(
      () => this.#accept(record),
      (error) => this.print("report failed: ", error)._reportToSelf(error),
    );
    return this;
  }

  #accept(own?: LogRecord) {
    this.print("reporting data: ", own?.category, own);
    if (!own?.category) return;
    const rate = own.sampleRate || (this.sampleRate ?? 1);
    if (!atRate(rate)) {
      this.print("log sampling failed, data: %j, rate: %s", own, rate);
      return;
    }
    if (Date.now() - this.#sessionStartedAt >= this.maxSessDuration) this.resetSession();
    const { category, type = typeOf(category, currentGeneration) } = own;
    const remoteRate = this.#sampling.rateFor(type, category) ?? 1;
    if (!atRate(remoteRate)) {
      this.print("log is rejected by dycf, type: %s, catetory: %s, rate: %s", type, category, remoteRate);
      return;
    }
    this.#replayPreloadQueue();
    // The same error can come by the thousand. Once it is queued, the others are only counted.
    if (category === JSERR && !this.beforeSend && this.#queue.mergeError(predictHash(own, this))) {
      this.print("log merged: ", own);
      return;
    }
    const record = completeRecord(own, category, this);
    if (this.beforeSend?.(record) === false) {
      this.print("the beforeSend hook rejects this log");
      return;
    }
    if (category === JSERR) delete record.error;
    // The reporter's ids may still change until it is ready; the record's own stay.
    if (!this.ready) record._dirty = own;
    if (!this.#queue.add(record)) this.print("log merged: ", record);
    else if (!this.ready) this.print("sdk is not ready, you should call setReady to trigger reporting.");
    else if (this.delay !== false && isDelayed(category)) {
      this.#flushTimer ??= setTimeout(() => this._sendQueuingLogs(), delayMs);
    } else this._sendQueuingLogs();
  }

  _sendQueuingLogs() {
    clearTimeout(this.#flushTimer);
    this.#flushTimer = undefined;
    const records = this.#queue.takeAll();
    if (!records.length) this.print("logq is empty.");
    for (const record of records) {
      if (record._dirty) Object.assign(record, identityFields(record._dirty, this));
    }
    deliver(records, this);
  }

  send(url: string, body?: string, post?: boolean) {
    send(currentGeneration, url, body, post);
    return this.print("log is sent: ", url);
  }

  sendByJsapi(message: object) {
    callBrowser(
      "webMonitor.reportObslyLog",
      message,
      () => this.print("report success by jsapi"),
      () => this.print("report failed by jsapi"),
    );
    return this;
  }

  reportFlow(extra?: LogRecord) {
    this._attempt(() => this.report({ ...extra, category: PVUV }));
    return this;
  }

  reportJSError(error: unknown, extra?: LogRecord) {
    const record = errorRecord(error, extra);
    return record ? this.report(record) : this.print("the input is not a real JSError");
  }

  reportApi(info?: ApiCallReport) {
    this._attempt(() => info && this.report(apiRecord(info)));
    return this;
  }

  reportBlankPage(record?: LogRecord) {
    this._attempt(() => this.report({ w_fp: 999, ...record, category: BKPG }));
    return this;
  }

  /** Adds the page's own values to the timing record. The timing plugin may replace this method. */
  reportPerf(custom?: object) {
    if (this._hasReportPerfData) return this.print("do not repeat report performance data");
    this.__customPerfCache__ = custom;
    return this.print("manual report performance data");
  }

  reportImmediatePV(force?: boolean) {
    const { useK7Monitor, isPrerender } = this._sdkEnv;
    if (!useK7Monitor && (!isPrerender || force) && this.immediatePV) whenOpened(() => this.reportFlow());
  }

  /** The prerendered page is shown. */
  prerenderCommit() {
    if (this._sdkEnv.hasPrerenderCommit) return this.print("prerenderCommit can only call once");
    this.print("prerender commit event");
    this._sdkEnv.hasPrerenderCommit = true;
    window.dispatchEvent(new Event("obslypageforeground"));
    this.reportImmediatePV(true);
    return this;
  }

  #requestBrowserParams() {
    callBrowser(
      "biz.browzoparams",
      { params: this.browzo_param_str },
      (result) => {
        this.browzo_param = result;
      },
      (reason) => this.print("get browzo_param_str error: ", reason),
    );
  }

  #flushOnUnload() {
    const flush = () => {
      if (!this.ready && !this.clearBeforeunload) return;
      this.#replayPreloadQueue();
      this._sendQueuingLogs();
      this.print("do clearing jobs on page unload~");
    };
    whenUnloading(flush);
    // A hidden page may be discarded without any further event.
    document.addEventListener("visibilitychange", () => {
      if (document.visibilityState === "hidden" && this.ready) flush();
    });
  }

  /** Runs a step whose failure must reach neither the page nor the next step. */
  _attempt(step: () => unknown, where?: string) {
    attempt(step, (error) => this.print("failed: ", error)._reportToSelf(error, { c1: where }));
  }

  /** Reports a failure of its own, and each only once: reporting it may fail in the same way. */
  _reportToSelf(error: unknown, extra?: LogRecord) {
    const message = readText(error, "message");
    if (this.#ownFailures.length >= maxOwnFailures || this.#ownFailures.includes(message)) return;
    this.#ownFailures.push(message);
    this.reportJSError(error, { bid: "vigilo-next", ...extra });
  }
}
