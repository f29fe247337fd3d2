import { attempt } from "../../../shared/guarded";
import { pageViewLogHost, recordLogHost } from "../../../shared/settings/analytics";
import { copyOf, isObject, type UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import type { Gokey, PageOptions } from "../core/adapter";
import { printError } from "../core/common";
import { getGmObj } from "../core/event-kinds";
import { getPVLogUrl, getTallyxUrl, objToParams } from "../core/text-forms";
import { findDeviceId, launchDebugFields, readSystemInfo } from "./host-data";
import { get } from "./log-request";
import { MiniProgramCommon } from "./mini-program-common";

/** In place of the device id when none could be had. */
const noDeviceId = "EMPTY_CNA";

type Send = (cna: string) => void;

/** For mini-programs whose host has no analytics of ours: it sends the logs itself, by the host's requests. */
export class StatoraRotembaCoinvera extends MiniProgramCommon {
  override _ENV = "rotemba_coinvera";
  /** The name of the host's request function; by default "request". */
  declare method?: string;
  SYSTEM_INFO: UnknownRecord = {};
  /** The device id; empty until the first attempt to get it has ended. */
  CNA = "";
  hasSyncCna = false;
  syncLaunchOptions = false;
  private isFetchingCna = false;
  private pendingSends: Send[] = [];

  protected override onCreate() {
    this._meta_info = {
      "statora-rhost-v": pageViewLogHost,
      "statora-rhost-g": recordLogHost,
      "statora-channel": "GET",
      ...this._meta_info,
    };
    this.subscribe("cnaReady", (id: string) => {
      for (const send of this.pendingSends.splice(0).reverse()) runSend(send, id);
    });
  }

  override record(logkey: string, gmkey?: string | number, ownGokey?: Gokey, method?: string) {
    this.readLaunchOptions();
    const injected = this.getUserInjectGokey({ logkey, gmkey, gokey: ownGokey });
    const gokey = isObject(injected) ? copyOf(injected) : injected;
    const path = logkey.startsWith("/vx") ? logkey : `/vx${logkey}`;
    this.withDeviceId((cna) => {
      const data = {
        logtype: "2",
        cna,
        gokey: encodeText(this.recordFields(gokey)),
        gmkey: getGmObj(gmkey).alias,
      };
      const host = this._meta_info["statora-rhost-g"] || recordLogHost;
      this.request(`${getTallyxUrl(host)}${path}?${objToParams(data)}`, { method, data });
    });
  }

  override enter(pageOptions?: PageOptions, ownParams?: object) {
    this.readLaunchOptions();
    const options = copyOf(pageOptions);
    const params = copyOf(ownParams);
    const properties = this._meta_info["statora-cpvdata"];
    this.withDeviceId((cna) => {
      const queryFor = this.pageViewQuery(options, { ...params, cna }, properties);
      const url = getPVLogUrl(this._meta_info["statora-rhost-v"] || pageViewLogHost);
      this.withSystemInfo((system) => attempt(() => this.request(`${url}?${queryFor(system)}`), printError));
    });
  }

  private request(url: string, options?: { method?: string; data: object }) {
    get(url, {
      ...options,
      requestMethodName: this.method,
      _extInfo: this._meta_info["statora-request-extinfo"],
    });
  }

  /** Logs wait for the first attempt to get the id. After one that failed they leave at once, and try again. */
  private withDeviceId(send: Send) {
    const needsId = !this.hasSyncCna || this.CNA === noDeviceId;
    if (needsId && !this.isFetchingCna) {
      this.hasSyncCna = this.isFetchingCna = true;
      findDeviceId(this.method, (id) => {
        this.isFetchingCna = false;
        this.CNA = id || noDeviceId;
        this.publish("cnaReady", this.CNA);
      });
    }
    if (this.CNA) runSend(send, this.CNA);
    else this.pendingSends.push(send);
  }

  private withSystemInfo(onDone: (system: UnknownRecord) => void) {
    if (this.SYSTEM_INFO.version) return onDone(this.SYSTEM_INFO);
    readSystemInfo((system) => {
      if (system.version) this.SYSTEM_INFO = system;
      onDone(system);
    });
  }

  private readLaunchOptions() {
    if (this.syncLaunchOptions) return;
    this.syncLaunchOptions = true;
    const fields = launchDebugFields();
    if (!fields) return;
    this.setMetaInfo("statora-exdata", fields);
    this.setMetaInfo("statora-cpvdata", fields);
  }
}

/** One log that fails must not cost those that waited with it. */
const runSend = (send: Send, id: string) => attempt(() => send(id === noDeviceId ? "" : id), printError);
