import type { LogParams, PageViewOptions } from "../../../platform/contracts/logger";
import { containerVersion } from "../../../shared/apps/app-token";
import { getData } from "../../common/cookies";
import { pair } from "../../common/pairs";
import { quietly } from "../../common/quietly";
import { getMetaInfo, objectSetting, setting } from "../core/meta-info";
import { scriptName, state, tallyx, version } from "../core/state";
import { beaconParameters } from "./beacon-tag";
import { loggedUrl, newCacheBuster } from "./common-fields";

/** A page in a frame counts as a full page only when it says so. */
export const isFramed = () => window !== window.top && setting("statora-ifr-pv") !== "1";

/**
 * Describes the page as it is now, in the collector's order. The device id may come later, so the result is a
 * function from that id to the query.
 */
export function pageViewQuery(options: PageViewOptions, params: LogParams) {
  // One pair for each name; one that is set again keeps its place.
  const pairs = new Map<string, string>();
  const add = (name: string, value: unknown) => pairs.set(name, pair(name, value));
  const addIfSet = (name: string, value: unknown) => value && add(name, value);
  const addEncoded = (name: string, encoded: string) => encoded && pairs.set(name, encoded);

  const cookies = getData();
  const { spm, lsparams } = state;

  add("logtype", isFramed() ? 0 : 1);
  add("title", document.title + (options.title ? `_${options.title}` : ""));
  add("pre", referrer());
  add("scr", `${screen.width}x${screen.height}`);
  add("_p_url", loggedUrl());
  // Reserves the device id's place.
  pairs.set("cna", "");
  addEncoded("nick", cookies.tracknick && `nick=${cookies.tracknick}`);
  addIfSet("wm_pageid", getMetaInfo("ms_data_page_id"));
  addIfSet("wm_prototypeid", getMetaInfo("ms_prototype_id"));
  addIfSet("wm_sid", getMetaInfo("ms_data_shop_id"));
  addIfSet("spm-url", spm.spm_url);
  addIfSet("spm-pre", spm.spm_pre);
  addIfSet("spm-cnt", spm.spm_cnt);
  addIfSet("cnaui", cookies.cnaui);
  addEncoded("exparams", beaconParameters());
  add("cache", newCacheBuster());
  // An app knows its client by itself.
  if (!containerVersion() && !tallyx.statoraLogChannel) {
    const client = tallyx._statora_client?.ua_info ?? {};
    for (const name of ["p", "o", "b", "s", "w", "wx", "ism"]) addIfSet(name, client[name]);
  }
  add("lver", tallyx.lver || version);
  add("jsver", scriptName);
  addIfSet("pver", tallyx.statora_cplugin_ver);
  rememberPageUrl();
  if (!options.is_auto) add("mansndlog", 1);
  if (lsparams?.spm_id) {
    add("lsparams", lsparams.spm_id);
    add("lsparams_pre", lsparams.current_url);
  }

  addIfSet("pageName", setting("statora-pagename"));
  // `params` is spread twice: its keys come first, and its values win.
  const properties = { ...params, ...objectSetting("statora-cpvdata"), ...params };
  for (const name of Object.keys(properties)) add(name, properties[name]);

  return (deviceId: string) => {
    if (!pairs.get("cna")) addEncoded("cna", deviceId && `cna=${deviceId}`);
    return Array.from(pairs.values()).filter(Boolean).join("&");
  };
}

/** Where the visitor came from; in a single-page application, the page before. */
function referrer() {
  const { page_url, page_referrer } = state;
  const previous = page_url && page_url !== location.href ? page_url : page_referrer;
  return previous || document.referrer || quietly(() => window.nameStorage?.getItem("ref")) || "";
}

function rememberPageUrl() {
  if (state.page_url === location.href) return;
  state.page_referrer = state.page_url;
  state.page_url = location.href;
}
