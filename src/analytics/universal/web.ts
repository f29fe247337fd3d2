import { callLogger } from "../../platform/logger";
import type { Foreign } from "../../shared/foreign";
import { asRecord, isObject } from "../../shared/values/objects";
import { Adapter, type Gokey } from "./core/adapter";
import { isMergedKey } from "./core/meta-keys";
import { objToParams } from "./core/text-forms";

/** In a page the page logger does the work: each operation becomes a command in its queue. */
export class StatoraWeb extends Adapter {
  override _ENV = "Web";

  override setPageSPM(a: string, b: string, callback?: () => void) {
    this.spmAB = [a, b];
    callLogger("setPageSPM", a, b);
    if (typeof callback === "function") callback();
  }

  override record(logkey: string, gmkey?: Foreign, gokey?: Gokey, method?: string) {
    const pairs = typeof gokey === "string" ? gokey : objToParams(gokey, true);
    callLogger("record", logkey, gmkey, pairs, method || "POST");
    return true;
  }

  /** Name and URL of the page are the page logger's business. */
  override enter(_pageOptions?: object, params?: object) {
    const { page_id = "", ...others }: { page_id?: Foreign } = asRecord(params);
    callLogger("sendPV", { is_auto: false, page_id }, others);
    return true;
  }

  override setMetaInfo(key: string, value: unknown, options?: unknown) {
    callLogger("setMetaInfo", key, value, options);
  }

  override appendMetaInfo(key: string, value: unknown) {
    super.appendMetaInfo(key, value);
    if (isMergedKey(key) && isObject(value)) callLogger("appendMetaInfo", key, value);
  }

  /** The value comes only by callback, once the page logger is ready. */
  override getMetaInfo(key: string, callback?: (value: unknown) => void) {
    callLogger("statora_pubsub.subscribe", "statoraReady", (status: string) => {
      const { tallyx } = window;
      if (status !== "complete" || typeof tallyx?.getMetaInfo !== "function") return;
      if (typeof callback === "function") callback(tallyx.getMetaInfo(key));
    });
  }

  override updateSessionProperties(properties: object) {
    if (isObject(properties)) callLogger("setMetaInfo", "_session_args", properties);
  }
}
