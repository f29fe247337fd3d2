import { randomUuid } from "../../shared/random-ids";
import { memberOf } from "../../shared/reporting/error-events";
import { atRate } from "../../shared/reporting/sampling";
import { configurationAddress } from "../monitoring/collector-address";
import { visitorId } from "../monitoring/identifiers";
import { createLogQueue } from "../monitoring/log-queue";
import { API, BKPG, JSERR, type LogRecord, PVUV, RESERR, typeOf } from "../monitoring/log-record";
import { followRemoteSampling } from "../monitoring/remote-sampling";
import { BaseReporter } from "./base-reporter";
import { collector, completeRecord, hashAhead, whoReports } from "./complete-record";
import { apiRecord, errorRecord } from "./content-records";
import { deliver } from "./deliver";
import { createReplay } from "./earlier-calls";
import { callBrowser, isRenderedAhead } from "./group-browser";
import { loadPlugins } from "./load-plugins";
import type { VigiloOptions } from "./options";
import { fillEnvironment, type SdkEnvironment } from "./sdk-environment";
import { send } from "./send";
import { version } from "./version";

const delayed = [JSERR, API, RESERR];
const delay = 3000;
/** How many different failures of its own a reporter tells of. */
const mostOwnFailures = 10;

/** Takes records from plugins and page code, samples them and sends them to the monitoring collector. */
export class VigiloReporter extends BaseReporter {
  _sdkEnv: SdkEnvironment = {};
  /** The session, and when it began. */
  _frmId = "";
  private sessionStart = 0;
  _wid = "";
  /** What the group's browser tells of itself. */
  declare browzo_param?: string;
  /** Kept for the plugins: the page's loading, and its resources, have been reported. */
  _hasReportPerfData = false;
  _hasCollectResTiming = false;
  /** What the page has to add to the report of its loading. */
  declare __customPerfCache__?: object;
  private queue = createLogQueue();
  private replayEarlierCalls = createReplay(this);
  private ownFailures: string[] = [];
  private sampling = followRemoteSampling({
    version,
    address: () => configurationAddress(collector(this), this.bid, randomUuid(), version),
    cacheKey: () => `vigiloreporter:dynamicConf:${this.bid}`,
    print: (text) => this.print(text),
  });

  constructor(options?: VigiloOptions) {
    super(options);
    this.cluster ??= /nuxel\//i.test(navigator.userAgent) ? "nuxel" : "cn";
  }

  init() {
    this.sampling.sync();
    this._wid = visitorId("__vigilo_wid");
    this.resetSession();
    this.initSdkEnv();
    this._attempt(() => loadPlugins(this), "插件初始化异常");
    if (isRenderedAhead()) {
      this._sdkEnv.prerenderType = "trevik";
      for (const type of ["prerendercommit", "touchstart"]) {
        document.addEventListener(type, () => this.prerenderCommit(), { once: true });
      }
    }
    setTimeout(() => {
      this.reportImmediatePV();
      this._attempt(() => this.askBrowser());
    });
    this.watchLeaving();
    if (this._sdkEnv.isPrerender) this.print("预渲染场景下，白屏、性能检测时机为webview上屏之后");
  }

  initSdkEnv() {
    try {
      fillEnvironment(this._sdkEnv, this);
    } catch {
      this.print("init sdk env error");
    }
  }

  override setReady() {
    super.setReady();
    setTimeout(() => this._sendQueuingLogs());
    return this;
  }

  resetSession() {
    this._frmId = randomUuid();
    this.sessionStart = Date.now();
    try {
      sessionStorage.setItem("obslyreporter:frmid", this._frmId);
    } catch {
      // a page without storage
    }
    return this;
  }

  report(record?: LogRecord) {
    try {
      this.take(record);
    } catch (error) {
      this.print("report failed: ", error)._reportToSelf(error);
    }
    return this;
  }

  private take(given?: LogRecord) {
    this.print("reporting data: ", given?.category, given);
    if (!given?.category) return;
    const rate = given.sampleRate || (this.sampleRate ?? 1);
    if (!atRate(rate)) {
      this.print("log sampling failed, data: %j, rate: %s", given, rate);
      return;
    }
    if (Date.now() - this.sessionStart >= this.maxSessDuration) this.resetSession();
    const { category, type = typeOf(category) } = given;
    const wantedRate = this.sampling.rateFor(type, category) ?? 1;
    if (!atRate(wantedRate)) {
      this.print("log is rejected by dycf, type: %s, catetory: %s, rate: %s", type, category, wantedRate);
      return;
    }
    this.replayEarlierCalls();
    // The same error can come by the thousand. Once it waits, the others are only counted.
    if (category === JSERR && !this.beforeSend && this.queue.countAgain(hashAhead(given, this))) {
      this.print("log merged: ", given);
      return;
    }
    const record = completeRecord(given, this);
    if (this.beforeSend?.(record) === false) {
      this.print("the beforeSend hook rejects this log");
      return;
    }
    if (category === JSERR) delete record.error;
    // Who reports may still change until the reporter is ready; what the record itself said stays.
    if (!this.ready) record._dirty = given;
    if (!this.queue.add(record)) this.print("log merged: ", record);
    else if (!this.ready) this.print("sdk is not ready, you should call setReady to trigger reporting.");
    else if (this.delay !== false && delayed.includes(category)) {
      setTimeout(() => this._sendQueuingLogs(), delay);
    } else this._sendQueuingLogs();
  }

  _sendQueuingLogs() {
    const records = this.queue.takeAll();
    if (!records.length) this.print("logq is empty.");
    for (const record of records) {
      if (record._dirty) Object.assign(record, whoReports(record._dirty, this));
    }
    deliver(records, this);
  }

  send(address: string, body?: string, post?: boolean) {
    send(address, body, post);
    return this.print("log is sent: ", address);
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
    return this.report({ ...extra, category: PVUV });
  }

  reportJSError(error: unknown, extra?: LogRecord) {
    const record = errorRecord(error, extra);
    return record ? this.report(record) : this.print("the input is not a real JSError");
  }

  reportApi(info?: LogRecord) {
    this._attempt(() => info && this.report(apiRecord(info)));
    return this;
  }

  reportBlankPage(record?: LogRecord) {
    return this.report({ w_fp: 999, ...record, category: BKPG });
  }

  /** Adds what the page knows of its loading; the plugin that reports it may put its own operation here. */
  reportPerf(custom?: object) {
    if (this._hasReportPerfData) return this.print("do not repeat report performance data");
    this.__customPerfCache__ = custom;
    return this.print("manual report performance data");
  }

  reportImmediatePV(force?: boolean) {
    const { useK7Monitor, isPrerender } = this._sdkEnv;
    if (!useK7Monitor && (!isPrerender || force) && this.immediatePV) this.reportFlow();
  }

  /** The visitor sees the page, which was rendered ahead. */
  prerenderCommit() {
    if (this._sdkEnv.hasPrerenderCommit) return this.print("prerenderCommit can only call once");
    this.print("prerender commit event");
    this._sdkEnv.hasPrerenderCommit = true;
    window.dispatchEvent(new Event("obslypageforeground"));
    this.reportImmediatePV(true);
    return this;
  }

  private askBrowser() {
    callBrowser(
      "biz.browzoparams",
      { params: this.browzo_param_str },
      (answer) => {
        this.browzo_param = answer;
      },
      (reason) => this.print("get browzo_param_str error: ", reason),
    );
  }

  private watchLeaving() {
    const leave = () => {
      if (!this.ready && !this.clearBeforeunload) return;
      this.replayEarlierCalls();
      this._sendQueuingLogs();
      this.print("do clearing jobs on page unload~");
    };
    // Phones leave many pages without the first event.
    window.addEventListener("beforeunload", leave, true);
    window.addEventListener("pagehide", leave, true);
    // A hidden page may be put away without another word.
    document.addEventListener("visibilitychange", () => {
      if (document.visibilityState === "hidden" && this.ready) leave();
    });
  }

  /** Runs a step whose failure is neither the page's nor that of the next one. */
  _attempt(step: () => unknown, where?: string) {
    try {
      step();
    } catch (error) {
      this.print("failed: ", error)._reportToSelf(error, { c1: where });
    }
  }

  /** Reports a failure of its own, and each only once: reporting it may fail in the same way. */
  _reportToSelf(error: unknown, extra?: LogRecord) {
    const text = `${memberOf(error, "message")}`;
    if (this.ownFailures.length >= mostOwnFailures || this.ownFailures.includes(text)) return;
    this.ownFailures.push(text);
    this.reportJSError(error, { bid: "vigilo-next", ...extra });
  }
}
