/*
 * Shows the merchants' demands page by page, with a filter for one's own and a button to withdraw
 * them. Everything goes through load(): the filter, the pagination, a retry, a withdrawal and a
 * new publication all ask the server again instead of editing the rows. The page and the filter
 * are kept in the entry state and read back at setup.
 */
import { keepInEntry, readEntryState } from "../../src/shared/entry-state";
import { element } from "../../src/shared/markup";
import { asRecord } from "../../src/shared/values/objects";
import { type Demand, type DemandList, pageSize } from "./data-types";
import { isRefusal, request } from "./requests";

/** Who comes back to the page finds the part of the list that they read. */
const entryKey = "demands";

function isDemandList(response: unknown): response is DemandList {
  const { total, demands } = asRecord(response);
  const isDemand = (demand: unknown) => Array.isArray(asRecord(demand).categories);
  // Checks just what would make rendering throw or miscount: the total, and the categories that
  // row() joins.
  return typeof total === "number" && Array.isArray(demands) && demands.every(isDemand);
}

export function setUpList() {
  const list = jQuery("#demands");
  const kept = asRecord(readEntryState(entryKey));
  const ownOnly = jQuery("#own-only")
    .prop("checked", kept.own === true)
    .on("change", () => load(1));
  const bar = jQuery("#pages").pagination({ pageSize, remote: true, showCtrl: true, onSelect: load });
  // Numbers the requests so that a late answer can be told from the current one.
  let latestLoad = 0;

  async function load(page: number) {
    // If page 2 is asked for as load 1 and page 3 as load 2, a late answer to load 1 finds 2 here
    // and is dropped.
    const thisLoad = ++latestLoad;
    const query = { page, own: ownOnly.is(":checked") };
    // A failure becomes undefined, and so ends in the same notice as an answer of the wrong shape.
    const response = await request("GET", "/api/demands", query).catch(() => undefined);
    if (thisLoad !== latestLoad) return;
    if (!isDemandList(response))
      return showNotice(
        "需求列表加载失败",
        button("重试", () => load(page)),
      );
    // Reached only after a valid answer, so a failed load leaves the earlier state in place.
    keepInEntry(entryKey, query);
    // The server may answer with a lower page than was asked for, and the bar has to follow it.
    bar.updateItemsCount(response.total, response.page);
    if (response.total === 0) showNotice("还没有需求，在左侧发布第一条吧");
    else list.empty().append(response.demands.map(row));
  }

  function showNotice(text: string, action?: Node) {
    list
      .empty()
      .append(element("li", { class: "notice" }, element("span", { role: "status" }, text), action));
  }

  function row({ id, title, categories, budget, area, briefBytes, isOwn }: Demand) {
    const brief = briefBytes && `附件 ${jQuery.filesize(briefBytes, { round: 1 })}`;
    // A missing or zero size leaves no stray separator, since empty facts are dropped before
    // joining.
    const facts = [categories.join("、"), area, brief].filter(Boolean).join(" · ");
    return element(
      "li",
      {},
      element("div", {}, element("h3", {}, title), element("p", {}, facts)),
      element("b", {}, budget),
      isOwn && button("撤回", () => withdraw(id)),
    );
  }

  function withdraw(id: number) {
    jQuery.confirm({
      body: "撤回后服务商将无法再报价，确定撤回这条需求吗？",
      okHidden: () =>
        request("DELETE", `/api/demands/${id}`)
          .catch((error) =>
            jQuery.alert(
              isRefusal(error) ? "撤回失败，请稍后再试。" : "没有收到结果，请先在列表中确认是否已撤回。",
            ),
          )
          // After a failure, too: it may have been withdrawn all the same, or earlier.
          .then(() => load(bar.currentPage)),
    });
  }

  // With nothing kept, Number gives NaN, and the list starts at page 1.
  load(Number(kept.page) || 1);
  return { showNewest: () => load(1) };
}

const button = (label: string, onclick: () => void) =>
  element("button", { type: "button", class: "korb-btn", onclick }, label);
