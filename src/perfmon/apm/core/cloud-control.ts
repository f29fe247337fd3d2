// The sampling settings that the collector hands out for an application key.

import version from "release:kelvapm";
import { ageMs, localStore } from "../../../shared/storage";
import { asRecord, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { encodeText } from "../../../shared/values/text-encoding";
import type { Transport } from "../delivery/transport";
import { defaultThresholds } from "./config";
import { caught, debug } from "./log";
import type { Sdk } from "./sdk";

export interface CloudControl {
  /** The version of the settings. */
  cver: unknown;
  /** When they arrived, in epoch milliseconds. */
  time: unknown;
  /** For how many minutes they hold. The collector spells it so. */
  updateInteval: unknown;
  /** Each is `{ opt, set }`. */
  actions: UnknownRecord[];
}

/** Each module's two options. */
export const moduleOptions = {
  pv: { switch: "ps", rate: "pr" },
  error: { switch: "jes", rate: "jer" },
  api: { switch: "ars", rate: "arr" },
  perf: { switch: "perf_switch", rate: "perf_rate" },
  blank: { switch: "blank_switch", rate: "blank_rate" },
};

const storageKey = ({ identity }: Sdk) => `_stlq_apm${identity.pid}_cfg`;

function toSettings({ cver, time, actions, updateInteval }: UnknownRecord): CloudControl | undefined {
  return Array.isArray(actions) ? { cver, time, actions: actions.map(asRecord), updateInteval } : undefined;
}

const readStored = (sdk: Sdk) => toSettings(asRecord(parseJson(localStore.get(storageKey(sdk)))));

function isValid({ cver, actions }: CloudControl) {
  const has = (option: string) => actions.some(({ opt }) => opt === option);
  return (
    cver !== undefined &&
    cver !== null &&
    has("blank_thr") &&
    has("shot_thr") &&
    Object.values(moduleOptions).every((options) => has(options.switch) && has(options.rate))
  );
}

const isFresh = ({ cver, time, updateInteval }: CloudControl) =>
  typeof cver === "number" && typeof updateInteval === "number" && ageMs(time) < updateInteval * 60_000;

/** Calls back with the settings, or with nothing when there are none to be had; never while the collector wants silence. */
export function fetchCloudControl(sdk: Sdk, transport: Transport, onDone: (settings?: CloudControl) => void) {
  const stored = readStored(sdk);
  if (stored && isFresh(stored)) return onDone(stored);

  const { config, dsn, identity } = sdk;
  const query = `app=${encodeText(identity.pid)}&os=web&stlq_sdk_ver=${version}${config.enableCrypt ? "&dc=1" : ""}`;
  transport.get(`${dsn}/apm_cc_web?${query}`, (body) => {
    const plain = body && config.enableCrypt ? caught(() => config.data2Decrypt(body)[0]) : body;
    const response = parseJson(plain);
    debug(response ? "云控拉取成功" : "云控拉取失败");
    const settings = toSettings({
      cver: valueAt(response, "cver"),
      time: Date.now(),
      actions: valueAt(response, "config", "app_configs", 0, "actions"),
      updateInteval: valueAt(response, "config", "common", "updateInteval") ?? 0,
    });
    if (!settings || !isValid(settings)) return onDone();
    localStore.set(storageKey(sdk), JSON.stringify(settings));
    onDone(settings);
  });
}

/** The settings that this page got, else those of an earlier page. Invalid ones are forgotten. */
export function validSettings(sdk: Sdk, settings = readStored(sdk)) {
  if (settings && isValid(settings)) return settings;
  debug("云控配置异常");
  localStore.remove(storageKey(sdk));
  return undefined;
}

/** The blank-screen thresholds, which the collector gives in tenths. */
export function readThresholds({ actions }: CloudControl) {
  const read = (option: string) => Number(actions.find(({ opt }) => opt === option)?.set) / 10;
  return { X: read("shot_thr") || defaultThresholds.X, Y: read("blank_thr") || defaultThresholds.Y };
}
