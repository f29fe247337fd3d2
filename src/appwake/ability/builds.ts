import type { PageInfoMirror } from "../../platform/contracts/page-info";
import { wakeScriptHost } from "../../shared/settings/app-wake";
import { assetsHost } from "../../shared/settings/cdn";
import { isTrue } from "../../shared/values/flags";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import { queryOf } from "../common/raw-query";

export interface Build {
  /** The page's wake-up switches; empty unless they are enabled. */
  switchesOf(page: PageInfoMirror): UnknownRecord;
  defaultStarId: string;
  /** The attributes that make a script element load the library for this star. */
  locate(starId: string): { src: string; id?: string };
  /** Listen for the first render only. */
  once: boolean;
}

const scriptPath = "/app/callbeam/core/index.js";
/** The page's key, and its name in the script's URL. */
const passedKeys = [
  ["cbmq_actid", "cbmq_actid"],
  ["cbmq_preview", "cbmq_preview"],
  ["erMode", "mode"],
] as const;

function fromPluginEntry({ plugins }: PageInfoMirror) {
  const { enable, data } = plugins?.["mosaiko-plugin-callbeam"] ?? {};
  return asRecord(isTrue(enable) && data);
}

function onWakeHost(starId: string) {
  const query = queryOf(location.href);
  const passed = passedKeys.map(([key, name]) => (query.get(key) ? `&${name}=${query.get(key)}` : ""));
  return {
    src: `//${wakeScriptHost}${scriptPath}?id=${query.get("_force_star_id") || starId}${passed.join("")}`,
  };
}

export const marketplaceBuild: Build = {
  switchesOf: fromPluginEntry,
  defaultStarId: "69",
  locate: onWakeHost,
  once: true,
};

export const crossBorderBuild: Build = {
  switchesOf({ customConfig }) {
    const switches = asRecord(customConfig?.cbmqConfig);
    return isTrue(switches.enable) ? switches : {};
  },
  defaultStarId: "202",
  locate: onWakeHost,
  once: true,
};

export const olderBuild: Build = {
  switchesOf: fromPluginEntry,
  defaultStarId: "69",
  locate: (id) => ({ src: `//${assetsHost}${scriptPath}`, id }),
  once: false,
};
