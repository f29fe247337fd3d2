/*
 * Builds the elements for a member's level, privilege count, tip and medals, and fills them from
 * one JSONP answer. They exist from the start and are returned together with `load`, so the caller
 * can place them before asking. The answer reaches `show`, which writes into the same elements
 * through the closure. A refused or failed answer hides the medals, though a refused one may still
 * have set the level. The arrows leave the medals in place and only shift the row that holds them.
 */
import { element, fill } from "../../../shared/markup";
import { premiumHost } from "../../../shared/settings/top-bar";
import { asArray, asRecord, asString, type UnknownRecord } from "../../../shared/values/objects";
import { block, link } from "../menus/elements";
import { jsonp } from "../util/requests";
import { siteUrl } from "../util/urls";

const medalsPerPage = 4;
const pageWidthPx = 220;
/** As `occurDays`: the privilege has no start or end to tell of. */
const undated = -999;

const bold = (value: unknown) => element("strong", {}, asString(value));

/**
 * Only the first "阶梯" in the name is taken out.
 */
const nameOf = ({ privilegeName }: UnknownRecord) => asString(privilegeName).replace("阶梯", "");

export const levelBadge = (level: number | string, path: string) =>
  link(siteUrl("membership", path), {
    class: `vip-icon vip-icon-${level}`,
    "data-level": level,
    "aria-label": `会员等级${level}`,
  });

/** The elements of the member's menu that the membership service fills, and `load`, which asks it. */
export function createPrivilegeCard() {
  const level = element("p", { id: "J_Global_UserVipLevel" });
  const count = element("span", { id: "J_UserPrivilegeCount" });
  const tip = element("div", { id: "J_UserPrivilegeTip", class: "user-privilege-tip" });
  const row = element("div", { id: "J_UserMedalCont", class: "user-medal-cont" });
  const medals = element(
    "div",
    { id: "J_UserMedal", class: "user-medal site-nav-loading" },
    block("user-medal-bd", row),
    pageArrow("J_ArrowL", "arrow-l", "上一页", "<", -1),
    pageArrow("J_ArrowR", "arrow-r", "下一页", ">", 1),
  );
  // Declared after the arrows are built, which works because their handlers read it only on a
  // click.
  let page = 0;

  function pageArrow(id: string, side: string, label: string, sign: string, step: number) {
    function onclick(event: Event) {
      // The click stays with the arrow, so handlers further up the page do not see it.
      event.preventDefault();
      event.stopPropagation();
      // Counted at each click, because the row is still empty when the arrows are made. Nine
      // medals give ceil(9 / 4) - 1 = 2, the index of the third page.
      const lastPage = Math.ceil(row.children.length / medalsPerPage) - 1;
      // From page 2 of 2 a step forward stays at 2. An empty row has -1 as its last page, which
      // the outer `Math.max` lifts to 0.
      page = Math.max(0, Math.min(page + step, lastPage));
      // Page 2 puts the row at -440px, two page widths to the left.
      row.style.left = `${-page * pageWidthPx}px`;
    }
    const attributes = { id, type: "button", class: `medal-arrow ${side}`, "aria-label": label, onclick };
    return element("button", attributes, sign);
  }

  function show(response: unknown) {
    const { code, status, data } = asRecord(response);
    const { userLevel, prestiv, isLogin, privileges, privilegeSize } = asRecord(data);
    // Level and badge come before the check below, so they appear even when the privileges are
    // refused.
    if (asString(userLevel)) fill(level, levelBadge(asString(userLevel), "/growth_info.htm"));
    if (prestiv)
      level.append(link(`//${premiumHost}/`, { class: "prestiv-icon", "aria-label": "Prestiv会员" }));
    // `Number` lets the code come as 1 or as "1". Without privileges there is nothing to page
    // through, so the whole box goes, arrows included.
    if (Number(code) !== 1 || !status || !isLogin || !privileges) return hideMedals();

    const list = asArray(privileges).map(asRecord);
    medals.classList.remove("site-nav-loading");
    medals.classList.toggle("medal-arrow-show", list.length > medalsPerPage);
    fill(row, ...list.map(medal));
    if (Number(privilegeSize) > 0) {
      count.className = "global-user-privilege-count";
      fill(count, "我可尊享", bold(privilegeSize), "项特权");
    }
    // Only the first privilege gets a tip. An empty list or an undated privilege yields none.
    fill(tip, list[0] && tipFor(list[0]));
  }

  function hideMedals() {
    medals.style.display = "none";
  }

  function load() {
    const url = siteUrl("membership", "/ajax/getUserPrivilegeCard.do");
    jsonp(url, { _input_charset: "utf-8", from: "diaoding" }, show, { charset: "utf-8", error: hideMedals });
  }

  return { level, count, tip, medals, load };
}

function medal(privilege: UnknownRecord) {
  const title = nameOf(privilege);
  const picture = element("img", { src: asString(privilege.privilegeImage), title, alt: "" });
  return link(privilege.privilegeUrl, { title }, picture, element("span", {}, title));
}

/**
 * The sign of `occurDays` picks the sentence: 3 means three more days to enjoy, -2 means that it
 * starts in two days, and 0 means that today is the last day.
 */
function tipFor(privilege: UnknownRecord) {
  const days = Number(privilege.occurDays);
  // A missing `occurDays` turns into NaN and is treated like an undated privilege.
  if (days === undated || Number.isNaN(days)) return undefined;
  const name = bold(nameOf(privilege));
  const words =
    days > 0
      ? ["我当前可以享受", bold(days), "天", name, "！"]
      : days < 0
        ? ["距离", name, "开始还剩", bold(-days), "天！"]
        : ["我还可享受最后一天", name, "。"];
  const className = days < 0 ? "user-privilege-coming" : "user-privilege-ing";
  return element("p", { class: className }, link(privilege.privilegeUrl, {}, ...words));
}
