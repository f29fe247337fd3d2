/*
 * Takes log records from pages and plugins, completes them and passes them to the `send` of the
 * host it runs in. `initialize` has to come before `install`, which calls the host's `getWid`. A
 * record first has to pass its own sample rate; then it either waits for `install` or is
 * dispatched, which means `beforeSend`, the added fields, the remote sample rate and finally the
 * upload. Plugins, and the steps that accept and dispatch a record, run behind a guard that hands
 * exceptions to the logger.
 */
import type { ApiCallReport } from "../../platform/contracts/reporting";
import { attempt } from "../../shared/guarded";
import { jsonOf } from "../../shared/reporting/finite-json";
import { atRate } from "../../shared/reporting/sampling";
import { monitoringHosts } from "../../shared/settings/monitoring";
import { secureScheme } from "../../shared/settings/url-parts";
import { asRecord, isObject } from "../../shared/values/objects";
import { randomUuid } from "../../shared/values/random-ids";
import { assignOptions } from "../monitoring/assign-options";
import { uploadHeader, uploadPath } from "../monitoring/collector-urls";
import { apiRecord, errorRecord } from "../monitoring/content-records";
import { olderGeneration } from "../monitoring/generations";
import { cleanLogRecord, JSERR, type LogRecord, mergeDefined, PVUV } from "../monitoring/log-record";
import { renameLongFields } from "../monitoring/page-owned-fields";
import type { HostAdapter } from "./hosts/adapter";
import { isBlockedInMiniProgram } from "./hosts/web-views";
import { createLogger, type Logger } from "./logger";
import type { ObslyOptions, ObslyPlugin, PluginEntry } from "./options";
import { obslyflowPlugin } from "./plugins/page-views";
import { standardPlugins } from "./plugins/standard-set";
import { toolKit } from "./toolkit";

export interface ObslyReporter extends ObslyOptions {}

/** The monitor before `vigilo`: a library that runs in browsers, in the native engine and on servers. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor makes a member of every option
export class ObslyReporter {
  /**
   * Field initializers run before the constructor's body, so `plugins` from the options replaces
   * this list.
   */
  plugins: PluginEntry[] = [];
  toolKit = toolKit;
  logger: Logger;
  /** The visitor id and the session id, from `install` on. */
  wid = "";
  _frmId = "";
  /** The parameters that the group's browser supplied, or the codes of those that it failed to. */
  declare browzo_param?: unknown;
  declare browzo_param_str?: string;
  // The host's, from `initialize` on.
  declare env: HostAdapter["env"];
  declare send: HostAdapter["send"];
  declare getWid: HostAdapter["getWid"];
  declare isHttps: boolean;
  #isInstalled = false;
  /** Records from before `install`. */
  #waiting: LogRecord[] = [];
  /**
   * Set by `install`. While it is true, no remote rates are fetched and dispatch uses a rate of 1.
   */
  #isSamplingBlocked = false;
  /**
   * Takes functions, not values: no option is assigned yet when this field is initialized, and
   * `setConfig` may change them later.
   */
  #sampling = toolKit.createRemoteSampling({
    endpoint: () => this.#endpoint(),
    bid: () => this.bid || toolKit.readMetas().bid,
    print: (message) => this.logger.log(message),
  });

  constructor(options?: ObslyOptions) {
    assignOptions(this, mergeDefined({ spa: false, cluster: "cn" }, options));
    // Uses `debug` as it stands at construction; `setConfig` doesn't create another logger.
    this.logger = createLogger(this.debug);
    this.logger.warn("[obsly] now in debug mode, you can see log details");
  }

  initialize(adapter: HostAdapter) {
    const { env, send, getWid, isHttps } = adapter;
    // From here on these are called as members of the reporter, so an ordinary function among them
    // sees the reporter as `this`, not the adapter.
    Object.assign(this, { env, send, getWid, isHttps });
    adapter.bindUnloadEvent(this);
    return this;
  }

  /**
   * The order matters. Plugins run while the reporter still counts as not installed, so whatever
   * they report at once joins the waiting records and goes out only when `wid` is known.
   */
  install() {
    this.#isSamplingBlocked = isBlockedInMiniProgram(this);
    if (!this.#isSamplingBlocked) this.#sampling.sync();
    const entries = this.#pluginEntries();
    for (const entry of entries) this.#run(entry);
    this.wid = this.getWid();
    this._frmId = randomUuid();
    this.#isInstalled = true;
    // Comes after `#isInstalled` is set, because only then does `addPlugin` run the plugin at once
    // instead of merely listing it.
    if (!entries.some(([plugin]) => plugin.pluginId === obslyflowPlugin.pluginId)) {
      this.logger.log("没有设置Flow，内置开启");
      this.addPlugin(obslyflowPlugin);
    }
    // `splice(0)` empties the queue before the first dispatch, and each record has its own guard,
    // so one that throws doesn't hold up the rest.
    for (const record of this.#waiting.splice(0)) this.#guard(() => this.#dispatch(record));
    return this;
  }

  /** Installs the standard plugins, each with the page's own entry if there is one. */
  installAll() {
    const own = this.#pluginEntries();
    // Matches by `pluginId`. The result has the order and length of the standard set, and an entry
    // of the page's own brings its options along.
    this.plugins = standardPlugins().map(
      (standard) => own.find(([plugin]) => plugin.pluginId === standard[0].pluginId) ?? standard,
    );
    return this.install();
  }

  /** The plugins' hooks stay; their records wait for the next `install`. */
  uninstall() {
    this.plugins = [];
    this.#isInstalled = false;
    return this;
  }

  addPlugin(plugin: ObslyPlugin, options?: object) {
    // Builds a new array, so a list that the page passed in is not changed. Before `install` the
    // plugin is only listed; afterwards it also runs immediately.
    this.plugins = [...this.#pluginEntries(), [plugin, options]];
    if (this.#isInstalled) this.#run([plugin, options]);
    return this;
  }

  ready() {
    return this.#isInstalled;
  }

  setConfig(options?: ObslyOptions) {
    assignOptions(this, asRecord(options));
    return this;
  }

  report(input?: unknown) {
    // A bare string becomes the message of an error record. Other input that is no object is
    // dropped without a message.
    const own = typeof input === "string" ? { category: JSERR, msg: input } : input;
    if (isObject(own)) this.#guard(() => this.#accept(own));
    return this;
  }

  reportFlow(extra?: LogRecord) {
    // Category and rate come after `extra`, so the caller can't override them.
    this.#guard(() => this.report({ ...extra, category: PVUV, sampleRate: 1 }));
    return this;
  }

  reportError(error: unknown, extra?: LogRecord) {
    const record = errorRecord(error, extra);
    // Without a record from `errorRecord`, the raw value goes to `report`, which still accepts a
    // string or an object.
    return this.report(record ? mergeDefined({ w_line: "", w_col: "" }, record) : error);
  }

  reportApiError(info?: ApiCallReport, extra?: LogRecord) {
    if (!info) return this;
    this.#guard(() => {
      const { url, method, queryString, body, response, status, spent, msg = "", c1, c2, c3, c4, c5 } = info;
      const call = apiRecord({ url, queryString, response, status, spent, msg, c1, c2, c3, c4, c5 });
      this.report(
        mergeDefined(extra, call, { w_method: method, w_body: body === undefined ? body : jsonOf(body) }),
      );
    });
    return this;
  }

  /** Opens an upload in a window of its own, where a developer can read the collector's response. */
  diagnose() {
    const { logger } = this;
    if (!this.#isInstalled) logger.warn("obslyReporter尚未初始化，请确保已调用 install 方法");
    else if (!this.bid && !toolKit.readMetas().bid) logger.warn("缺少bid参数,请确认是否已正确设置");
    else {
      if (!this.sampleRate) logger.warn("没有设置采样率参数sampleRate，将使用默认采样率");
      this.report({ _diagnose: true });
    }
    return this;
  }

  /**
   * Draws on the record's own rate before queueing, so a waiting record isn't drawn for again on
   * that rate. A missing or zero rate counts as 1.
   */
  #accept(own: LogRecord) {
    const sampleRate = own.sampleRate || 1;
    if (!atRate(sampleRate)) {
      this.logger.log("由于采样率控制，本条日志最终未上报，采样率: ", sampleRate);
      return;
    }
    const record = renameLongFields({ ...own, sampleRate }, olderGeneration);
    if (this.#isInstalled) this.#dispatch(record);
    else {
      this.#waiting.push(record);
      this.logger.log("sdk未完成初始化，数据已缓存");
    }
  }

  #dispatch(own: LogRecord) {
    const { logger } = this;
    const verdict = attempt(
      () => this.beforeSend?.(own),
      (error) => logger.warn("exec beforeSend failed for:", error),
    );
    // Only `false` itself drops the record. An object takes the record's place, and any other
    // result, such as `undefined`, leaves it as it was.
    if (verdict === false) {
      logger.log("beforeSend func return false");
      return;
    }
    const record = this.#withEnvelope(isObject(verdict) ? verdict : own);
    // Needs the envelope first, since the remote rate is looked up by the `type` set there. With
    // `??`, a remote rate of 0 stays 0; only a missing one becomes 1.
    const rate = this.#isSamplingBlocked ? 1 : (this.#sampling.rateFor(record.type, record.category) ?? 1);
    if (!atRate(rate)) {
      logger.log("由于「动态配置」采样率控制，本条日志最终未上报，类型: ", record.type, " 采样率: ", rate);
      return;
    }
    this.send(
      this.#endpoint() + uploadPath,
      uploadHeader(record.w_bid, record),
      toolKit.cutCustomFields(cleanLogRecord(record)),
    );
  }

  /**
   * Ids come from the record, else from the options, else from the page's meta tags, and an empty
   * string counts as missing. The fields after the spread replace the record's own, so `w_tm` is
   * the time of dispatch, which for a waiting record is later than its report.
   */
  #withEnvelope(own: LogRecord) {
    const metas = toolKit.readMetas();
    return {
      ...own,
      w_bid: own.bid || this.bid || metas.bid,
      w_cid: own.cid || this.cid || metas.cid || null,
      w_rel: resolve(own.rel || this.rel || metas.rel),
      w_spa: this.spa,
      w_tm: Date.now(),
      w_cnt: 1,
      uid: resolve(own.uid || this.uid) || this.getWid(),
      type: toolKit.typeOf(own.category),
      sdk_ver: olderGeneration.version,
      log_src: "jssdk",
      browzo_param: this.browzo_param || "",
      wid: this.wid,
    };
  }

  #endpoint() {
    // Every cluster other than "intl" is served by the "cn" host.
    return `${this.isHttps ? secureScheme : "http:"}//${monitoringHosts[this.cluster === "intl" ? "intl" : "cn"]}`;
  }

  /** Pages fill the list, so it may hold anything. */
  #pluginEntries() {
    return Array.isArray(this.plugins)
      ? this.plugins.filter((entry) => typeof entry?.[0] === "function")
      : [];
  }

  #run([plugin, options]: PluginEntry) {
    // The plugin gets the reporter both as `this` and as its first argument.
    this.#guard(() => Reflect.apply(plugin, this, [this, options]));
  }

  /** Nothing may reach the page. */
  #guard(step: () => void) {
    // The logger's `error` is passed on its own, so it must work without its `this`.
    attempt(step, this.logger.error);
  }
}

/**
 * Lets `rel` and `uid` be functions, which are called again for every record.
 */
const resolve = (value: unknown): unknown => (typeof value === "function" ? value() : value);
