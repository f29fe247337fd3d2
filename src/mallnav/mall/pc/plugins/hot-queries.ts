/*
 * Shows suggested searches under the search box and reports which ones were shown. The page's
 * settings decide whether there is a topic to ask for; the answer is then taken from those
 * settings or fetched by a callback script. It passes through a loader published on the toolkit,
 * so that the search bar can use the same one. An answer fetched once is kept in the settings.
 */
import { callLogger } from "../../../../platform/logger";
import { element } from "../../../../shared/markup";
import {
  hotQueryLogToken,
  mallSearchHost,
  mallSuggestDevHost,
  mallSuggestHosts,
} from "../../../../shared/settings/mall";
import { joinPairs } from "../../../../shared/urls/query";
import { asArray, asRecord, asString, valueAt } from "../../../../shared/values/objects";
import { encodeText } from "../../../../shared/values/text-encoding";
import { serviceUrl } from "../../common/environment";
import { pageConfig } from "../../common/page-config";
import { loadCallbackScript } from "../callback-script";
import tool from "../entries/tool";

/**
 * Sent in the query and also given to the script loader; the two must agree or the answer finds no
 * receiver.
 */
const callbackName = "jsonpcm2";
const timeoutSeconds = 3;
const appIds = [1, 2];

/** Whose queries a page shows: those of its business, or of a campaign. */
interface Topic {
  key: string;
  /**
   * Empty when the page belongs to no campaign, which selects the other service area and the other
   * form of `position`.
   */
  activity: string;
  type: string;
}

/** The links under the search box. */
export function showHotQueries() {
  const { removeHotQuery, notInitSearchBar, appId, hotKeyId, bizId, actId, actType } = pageConfig();
  if (removeHotQuery || notInitSearchBar || !document.getElementById("mq")) return;
  const activity = asString(actId || hotKeyId);
  // `hotKeyId` can serve as both: when it is the only one set, `key` and `activity` are equal.
  // `actId` takes precedence for the activity, and a campaign without `actType` counts as type 2.
  const topic = { key: asString(hotKeyId || bizId), activity, type: activity && asString(actType || 2) };
  if (!(topic.key || activity) || appIds.includes(Number(appId))) return;

  // The search bar shows the same queries, and asks this loader for them.
  const requestHotQuery = tool.createLoader<unknown>((deliver) => fetchQueries(topic, deliver));
  Object.assign(tool, { requestHotQuery });
  requestHotQuery((response) => {
    // The answer's shape isn't guaranteed, so it is read step by step, and nothing is shown unless
    // it reports success and has entries.
    const list = asArray(valueAt(response, "model", "list"));
    if (valueAt(response, "success") && list.length) show(list, topic);
  });
}

function fetchQueries({ key, activity, type }: Topic, deliver: (response: unknown) => void) {
  const config = pageConfig();
  // Either the page has supplied the answer or an earlier request has stored it, so no script is
  // loaded.
  if (config.searchbarHQ) return deliver(config.searchbarHQ);
  const service = location.href.includes("__dev__")
    ? `//${mallSuggestDevHost}`
    : serviceUrl(mallSuggestHosts);
  // With the key `12`, a `sysId` of 3 and no `devId`, `src` becomes `12.3.pc`.
  const fields = {
    callback: callbackName,
    area: activity ? "lumeria-activity" : "lumeria-hq",
    code: "utf-8",
    actId: activity,
    type,
    src: `${key}.${asString(config.sysId)}.${config.devId || "pc"}`,
  };
  const query = joinPairs(fields, encodeText);
  loadCallbackScript(`${service}/sug?${query}`, callbackName, timeoutSeconds, (response) => {
    // Without an answer nothing is stored or delivered, so the links simply don't appear.
    if (response) deliver((config.searchbarHQ = response));
  });
}

function show(list: unknown[], { activity, type }: Topic) {
  const { bizId, sysId } = pageConfig();
  // Positions are given before empty queries are dropped, so an entry keeps its place in the
  // service's list. With `bizId` 12 and `sysId` 3, a second entry marked `xiaoer` gets
  // `12.3.pc_1.1_hq`. In a campaign all entries share one value, such as `2_7_aq` for type 2 and
  // activity 7.
  const all = list.map(asRecord).map(({ query, xiaoer, highlight }, index) => ({
    query: asString(query),
    highlight,
    position: activity
      ? `${type}_${activity}_aq`
      : `${asString(bizId)}.${asString(sysId)}.pc_${xiaoer ? 1 : 0}.${index}_hq`,
  }));
  const items = all.filter(({ query }) => query);
  const entries = items.map(({ query, highlight, position }) => {
    // The entry's position travels with the search as `from`, and matches what is logged below.
    const search = joinPairs({ from: position, click_id: query, q: query }, encodeText);
    const href = `//${mallSearchHost}/search_product.htm?${search}`;
    const link = element("a", { href, target: "_blank" }, query);
    return element("li", { class: !!highlight && "hot-query-highlight" }, link);
  });
  // Arrays in a template are joined by commas, so two entries give `q1,q2|p1,p2`. Both halves come
  // from `items` and therefore keep the same order.
  const shown = `${items.map(({ query }) => query)}|${items.map(({ position }) => position)}`;
  callLogger("record", "/msearch.3.1", "lumeriasearch", shown, hotQueryLogToken);
  document
    .getElementById("mallSearch")
    ?.append(element("ul", { "data-spm": "a1z5h", class: "hot-query" }, ...entries));
}
