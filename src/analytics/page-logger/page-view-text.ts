import { containerVersion } from "../../shared/app-token";
import { beaconParameters } from "./beacon-tag";
import { getData } from "./cookies";
import { deviceId } from "./device-id";
import { loggedAddress, newCacheNumber } from "./log-values";
import { type Params, page, quietly, scriptName, state, tallyx, version } from "./logger";
import { getMetaInfo, objectSetting, setting } from "./meta-info";
import { hasLogChannel } from "./native-channel";
import { pair } from "./pairs";

export interface PageOptions {
  /** The logger sends this page view by itself. */
  is_auto?: boolean;
  page_id?: string;
  /** Stands behind the document's title. */
  title?: string;
  recordType?: string;
}

/** A page in a frame counts as one of its own only when it says so. */
export const isFramed = () => window !== window.top && setting("statora-ifr-pv") !== "1";

/** The page view as the collector reads it, pairs in its order. */
export function pageViewText(options: PageOptions, params: Params) {
  // One pair for each name; one that is set again keeps its place.
  const pairs = new Map<string, string>();
  const add = (name: string, value: unknown) => pairs.set(name, pair(name, value));
  const addKnown = (name: string, value: unknown) => value && add(name, value);
  /** Text that is encoded already. */
  const addReady = (name: string, text: string) => text && pairs.set(name, text);

  const cookies = getData();
  const cna = deviceId();
  const { spm, lsparams } = state;

  add("logtype", isFramed() ? 0 : 1);
  add("title", document.title + (options.title ? `_${options.title}` : ""));
  add("pre", referrer());
  add("scr", `${screen.width}x${screen.height}`);
  add("_p_url", loggedAddress());
  addReady("cna", cna && `cna=${cna}`);
  addReady("nick", cookies.tracknick && `nick=${cookies.tracknick}`);
  addKnown("wm_pageid", getMetaInfo("ms_data_page_id"));
  addKnown("wm_prototypeid", getMetaInfo("ms_prototype_id"));
  addKnown("wm_sid", getMetaInfo("ms_data_shop_id"));
  addKnown("spm-url", spm.spm_url);
  addKnown("spm-pre", spm.spm_pre);
  addKnown("spm-cnt", spm.spm_cnt);
  addKnown("cnaui", cookies.cnaui);
  addReady("exparams", beaconParameters());
  add("cache", newCacheNumber());
  if (!containerVersion() && !hasLogChannel()) {
    const client = tallyx._statora_client?.ua_info ?? {};
    for (const name of ["p", "o", "b", "s", "w", "wx", "ism"]) addKnown(name, client[name]);
  }
  add("lver", tallyx.lver || version);
  add("jsver", scriptName);
  addKnown("pver", tallyx.statora_cplugin_ver);
  notePage();
  if (!options.is_auto) add("mansndlog", 1);
  if (lsparams?.spm_id) {
    add("lsparams", lsparams.spm_id);
    add("lsparams_pre", lsparams.current_url);
  }

  addKnown("pageName", setting("statora-pagename"));
  // The page view's own parameters stand first, and win.
  const properties = { ...params, ...objectSetting("statora-cpvdata"), ...params };
  for (const name of Object.keys(properties)) add(name, properties[name]);
  return Array.from(pairs.values()).join("&");
}

/** Where the visitor came from; in a document that shows several pages, the page before. */
function referrer() {
  const { page_url, page_referrer } = state;
  const earlier = page_url && page_url !== location.href ? page_url : page_referrer;
  return earlier || document.referrer || quietly(() => page.nameStorage?.getItem("ref")) || "";
}

function notePage() {
  if (state.page_url === location.href) return;
  state.page_referrer = state.page_url;
  state.page_url = location.href;
}
