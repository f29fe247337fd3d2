// Group ids name the experiments that a visit takes part in. They go with every record and link.
import { globalConfig } from "../common/shared-values";
import type { GroupIds } from "../types";
import type { Library } from "./library";

/** In the order in which they are listed. */
const classes = [
  ["sdkModeGid", /^gid_er_(er|normal)(_smb)?$/],
  ["evokeUIGid", /^gid_er_evoke_ui_\d$/],
  ["afPOPGid", /^gid_er_af_pop$/],
  ["sidebarGid", /^gid_er_sidebar_\d$/],
] as const;

export function classifyGroupIds(joined: string) {
  const gidConfig: GroupIds = {};
  for (const id of joined.split("|")) {
    for (const [name, pattern] of classes) if (pattern.test(id)) gidConfig[name] = id;
  }
  return gidConfig;
}

export function resetCbmqGid({ config }: Library) {
  const { gidConfig = {} } = globalConfig().get();
  if (config) config.cbmq_gid = classes.map(([name]) => gidConfig[name] ?? "").filter(Boolean);
}

export function setCbmqGid({ config }: Library, id?: string) {
  if (id && config && !config.cbmq_gid.includes(id)) config.cbmq_gid.push(id);
}

export const joinedGroupIds = ({ config }: Library) => config?.cbmq_gid.join("|");

/** Records say whether the configuration came with the script. */
export function markConfigAsRequested() {
  const page = (window.orvq_cbmq_config ??= {});
  page.cbmq_gid = page.cbmq_gid?.replace(/gid_er_er(_smb)?/g, "gid_er_normal");
}
