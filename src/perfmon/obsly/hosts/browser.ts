import { whenUnloading } from "../../../shared/departure";
import { attempt } from "../../../shared/guarded";
import { encodeText } from "../../../shared/values/text-encoding";
import { createBeaconGroups } from "../../monitoring/beacon-groups";
import { withHeader } from "../../monitoring/collector-urls";
import { contentHash } from "../../monitoring/content-hash";
import { olderGeneration } from "../../monitoring/generations";
import { createLogQueue } from "../../monitoring/log-queue";
import { delayMs, isDelayed, mergeDefined, type QueuedRecord } from "../../monitoring/log-record";
import { readPageFields } from "../../monitoring/page-fields";
import { send } from "../../monitoring/send";
import { visitorId } from "../../monitoring/visitor-id";
import type { ObslyReporter } from "../reporter";
import type { HostAdapter } from "./adapter";
import { isBlockedInMiniProgram, isLeftToKernel } from "./web-views";

interface Payload extends QueuedRecord {
  _servAddr: string;
}

const firstCustomCategory = 100;

export function createBrowserAdapter(): HostAdapter {
  const queue = createLogQueue<Payload>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let wid: string | undefined;

  function flush(reporter: ObslyReporter) {
    clearTimeout(timer);
    timer = undefined;
    const payloads = queue.takeAll();
    if (reporter.checkHidden !== false && document.hidden) {
      reporter.logger.warn("当前页面不可见，日志数据将丢弃: ", payloads);
    } else deliver(payloads, reporter);
  }

  return {
    env: "browser",
    root: window,
    isHttps: location.protocol === "https:",
    getWid: () => (wid ??= visitorId(olderGeneration.visitorCookie)),
    bindUnloadEvent: (reporter) => whenUnloading(() => flush(reporter)),

    send(uploadUrl, header, record) {
      const { logger, browzo_param_str } = this;
      if (Number(record.category) < firstCustomCategory && isLeftToKernel(this.onlyCustom)) {
        logger.log("在k7内核环境，屏蔽非自定义的所有自动打点");
        return;
      }
      if (isBlockedInMiniProgram(this)) return;
      const payload = mergeDefined(readPageFields(), record, { w_frmid: this._frmId });
      logger.log("logData to send: ", payload);
      const url =
        withHeader(uploadUrl, header) + (browzo_param_str ? `&browzo_param_str=${browzo_param_str}` : "");
      if (payload._diagnose) {
        window.open(`${url}&data=${encodeText(JSON.stringify(payload))}`);
        return;
      }
      const isNew = queue.add({ ...payload, w_cnt: 1, _servAddr: url, _hash: contentHash(payload) });
      if (this.delay === false || !isDelayed(record.category)) flush(this);
      else if (isNew) timer ??= setTimeout(() => flush(this), delayMs);
      else logger.log("logData被合并: ", payload);
    },
  };
}

/** A record that can't be serialized is dropped alone. */
function deliver(payloads: Payload[], { supportBeaconBody, logger }: ObslyReporter) {
  const hasBeacons = typeof navigator.sendBeacon === "function";
  const beacons = createBeaconGroups();
  const sendInUrl = (url: string, data: string) => send(olderGeneration, `${url}&data=${data}`);
  for (const { _servAddr: url, _hash, ...fields } of payloads) {
    attempt(() => {
      const data = encodeText(
        JSON.stringify({ ...fields, w_send_mode: hasBeacons ? "sendbeacon" : "imgsrc" }),
      );
      if (hasBeacons) beacons.add(fields.category, url, data);
      else sendInUrl(url, data);
    }, logger.error);
  }
  for (const { url, data } of beacons.groups) {
    attempt(() => (supportBeaconBody === false ? sendInUrl(url, data) : send(olderGeneration, url, data)));
  }
}
