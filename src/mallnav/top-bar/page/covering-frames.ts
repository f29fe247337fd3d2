// Members who have to do something first get a frame that covers the page.
import { element } from "../../../shared/markup";
import { marketplaceHomeHosts } from "../../../shared/settings/mall";
import { categoryListHost, customerServiceHost } from "../../../shared/settings/top-bar";
import { unparam } from "../../../shared/urls/unparam";
import { encodeText } from "../../../shared/values/text-encoding";
import { getCookie } from "../util/cookies";
import { siteUrl } from "../util/urls";

/** A member of the business site whose nick is taken here has to choose another. */
export function checkNickChange() {
  const { host, pathname } = location;
  const isExempt =
    (host === marketplaceHomeHosts[0] && pathname === "/") ||
    host === categoryListHost ||
    host === customerServiceHost;
  if (unparam(getCookie("uc1")).blkq && !isExempt)
    cover(siteUrl("register", "/member/changeNick2B.jhtml"), "修改会员名");
}

export function checkSellerSummons() {
  if (unparam(getCookie("mt")).np) cover(siteUrl("rules", "/rulefaces/summon.htm"), "卖家规则通知");
}

function cover(url: string, title: string) {
  const src = `${url}?t=${Date.now()}&url=${encodeText(location.href)}`;
  document.body.append(
    element("div", { class: "blkq-cover" }),
    element("iframe", { class: "blkq-iframe", src, title, allowtransparency: "true" }),
  );
  document.documentElement.style.overflow = "hidden";
}
