// Inside the analytics company's app containers, page timings go to the app's own monitor.

import { atPercent } from "../../../shared/reporting/sampling";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import type { Config } from "../core/config";
import { debug } from "../core/log";
import type { ApmRecord } from "../core/records";
import { bridgeLine } from "./lines";

declare global {
  interface Window {
    /** On Android. On iOS it is a message handler of that name. */
    KELVAPM_JSBridge?: { sendData(line: string): void };
    /** Set by the container, as an object or as JSON: `{ appName, sampleResult, sample }`. */
    KELVAPM_CONFIG?: unknown;
  }
}

const messageHandler = () => window.webkit?.messageHandlers?.KELVAPM_JSBridge;

export const isBridgePresent = () => !!(messageHandler() || window.KELVAPM_JSBridge);

function sendData(data: string) {
  const handler = messageHandler();
  if (handler) handler.postMessage(JSON.stringify({ callType: "sendData", data }));
  else if (window.KELVAPM_JSBridge) window.KELVAPM_JSBridge.sendData(data);
  else debug("STLQ_JSBridge不存在");
}

/** Takes records in the broker's place. */
export function createBridgeSink({ pkgList }: Config) {
  const container = asRecord(parseJson(window.KELVAPM_CONFIG) ?? window.KELVAPM_CONFIG);
  debug(container);
  const { appName, sampleResult, sample = 100 } = container;
  const rate = Number(sample);

  let isSampled: boolean | undefined;
  const hasList = typeof pkgList === "string" || Array.isArray(pkgList);
  if (hasList && appName && !pkgList.includes(String(appName))) isSampled = false;
  else if (typeof sampleResult === "string") isSampled = sampleResult.split(".")[0] !== "N";

  return (record: ApmRecord) => {
    isSampled ??= atPercent(rate);
    if (!isSampled || record.common.t !== "perf") return debug("数据未被采样，已抛弃，采样率", rate);
    sendData(bridgeLine(record, rate));
    debug("数据采集成功，采样率", rate);
  };
}
