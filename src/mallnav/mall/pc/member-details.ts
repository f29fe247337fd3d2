/*
 * Fills in the parts of the greeting that depend on the member: level, seller's mark, points and
 * messages. The greeting must be in the bar already, because these functions only look up its
 * hidden elements, write to them and then remove the class `hidden`. Whatever is missing or
 * unusable leaves its element hidden, and a missing element is passed over.
 */
import { element } from "../../../shared/markup";
import { safeUrl } from "../../../shared/urls/safe-url";
import { asString } from "../../../shared/values/objects";
import type { SiteNavConfig } from "../common/account-urls";
import { pageConfig } from "../common/page-config";
import type { UserInfo } from "../common/state";
import type { PcState } from "./entries/lmr";
import tool from "./entries/tool";

type MaybeElement = Element | null | undefined;

/**
 * A tag of 10 gives the class `sn-member-level-super`. Tags not listed here have no badge.
 */
const levelNames: Record<number, string> = { 8: "normal", 10: "super", 20: "prestiv" };
/** What the member service sends for a number that it can't find out. */
const notAvailable = -99;
const maxMessageCount = 99;
/** "index", "lumeriaer", "system" and "infant". */
const messageKinds = [1, 2, 3, 4];

const reveal = (target: MaybeElement) => target?.classList.remove("hidden");

/** NaN for what is missing or no number. */
const toNumber = (value: unknown) => Number.parseFloat(asString(value));

function setText(target: MaybeElement, text: string) {
  if (target) target.textContent = text;
}

function setHref(link: MaybeElement, url: unknown) {
  // When no usable address results, the link keeps the one it has.
  const href = safeUrl(url);
  if (href) link?.setAttribute("href", href);
}

export function showMemberLevel({ tag }: UserInfo, badge: MaybeElement) {
  // A missing tag becomes NaN, which finds no name, so the badge stays hidden.
  const name = levelNames[Number(tag)];
  if (!name) return;
  badge?.classList.add(`sn-member-level-${name}`);
  reveal(badge);
}

export function showSellerMark(info: UserInfo, bar: MaybeElement, config: SiteNavConfig) {
  // On a seller site too, a visitor who is no seller gets the ordinary level badge.
  if (!info.isMallSeller) return showMemberLevel(info, bar?.querySelector(".j_MemberLevel"));
  const { sellerNameLink, isSellerSite } = pageConfig();
  const sellerUrl = sellerNameLink || config.sellerNameLink;
  // Only on a seller site does the name itself lead to the seller's account; the mark below does
  // so everywhere.
  if (isSellerSite) setHref(bar?.querySelector(".j_UserNick"), `${sellerUrl}?from=top&scm=1027.1.1.6`);

  const mark = bar?.querySelector<HTMLElement>(".j_Identity");
  if (!mark) return;
  setHref(mark, `${sellerUrl}?from=top&scm=1027.1.1.7`);
  // The old content is cleared before the new is appended, so a second run doesn't show the
  // character twice.
  Object.assign(mark, { title: "商家账号", textContent: "" }).append(element("span", {}, "商"));
  mark.classList.add("sn-vip1");
  reveal(mark);
}

export function showMemberDetails(info: UserInfo, elCont: PcState["elCont"]) {
  const { memberInfo, isLogin } = info;
  if (!memberInfo || !isLogin || memberInfo.status === "error") return;
  const find = (selector: string) => elCont.siteNavElem?.querySelector<HTMLElement>(selector);
  elCont.snMessageCont = document.querySelector<HTMLElement>(".j_MessageCont");
  elCont.snMessage = document.querySelector<HTMLElement>(".j_Message");
  showMemberLevel(info, find(".j_MemberLevel"));

  const points = toNumber(memberInfo.availablePoints);
  // NaN fails this comparison as well, so unknown points stay hidden while a true 0 is shown.
  if (points >= 0) {
    setText(find(".j_PointValue"), tool.formatPoint(points));
    reveal(find(".j_Point"));
  }

  const { newMessage, lastMessage, lastMessageType, lastMessageUrl } = memberInfo;
  const count = toNumber(newMessage);
  // Only a new message of a known kind changes the link. The count below is handled separately, so
  // it can appear with the default address.
  if (count > 0 && lastMessage && messageKinds.includes(toNumber(lastMessageType))) {
    elCont.snMsgText = find(".j_MessageText");
    setHref(elCont.snMsgText, lastMessageUrl);
  }
  // NaN needs its own test because it differs from every number, `notAvailable` included. A count
  // of 0 or 99 is shown as it is, 120 becomes `99+`, and -99 leaves the group hidden.
  if (!Number.isNaN(count) && count !== notAvailable) {
    setText(find(".j_MessageNum"), count > maxMessageCount ? `${maxMessageCount}+` : `${count}`);
    reveal(elCont.snMessage);
  }
}
