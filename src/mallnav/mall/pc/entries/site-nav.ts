/*
 * Fills the login area and starts the menus, as two halves that each wait for their own element.
 * For the login area, `_writeLoginInfo` finds the elements, then greets a sub-account straight
 * from the page's settings or asks for the login status, whose answer reaches `_initUserInfo`. A
 * signed-in visitor is greeted first, and the member's details are filled in later. The halves
 * share `elCont`, `config` and `Global`, and the operations call one another through `Global`, so
 * a replaced one takes effect.
 */
import { whenBack } from "../../../../shared/departure";
import { guarded } from "../../../../shared/guarded";
import { fill } from "../../../../shared/markup";
import { asString } from "../../../../shared/values/objects";
import type { SiteNavConfig } from "../../common/account-urls";
import { followVisitor, type Login } from "../../common/login";
import { isFrontPage, isInternational, pageConfig } from "../../common/page-config";
import type { UserInfo } from "../../common/state";
import { hideSellerItems, runCommonScript, signOutOfPaymentToo } from "../bar-start";
import { greeting, homeLogo, invitation, subAccountGreeting } from "../login-area";
import { showMemberDetails, showMemberLevel, showSellerMark } from "../member-details";
import { addKeyboardSupport } from "../menus";
import type { PcState } from "./lmr";
import tool from "./tool";

const narrowBarPx = 990;
const narrowNickWidth = "80px";

/** Gives `Global` the bar's operations, and starts each half of the bar when its element is there. */
function init(state: PcState & { Global: Login }) {
  const { elCont } = state;
  // A copy, so that the changes given to `writeLoginInfo` don't reach `tool.siteNavConfig`. They
  // stay in force for later greetings.
  const config = { ...tool.siteNavConfig };
  const subMenus: HTMLElement[] = [];
  const findBar = () => document.getElementById("site-nav");
  let logo: HTMLElement | undefined;

  function askAndGreet() {
    // The bar element is read when the answer comes, not when the question is asked.
    Global.loginStatusReady((info) => Global._initUserInfo(info, elCont.siteNavElem, config));
    Global._initLoginStatus();
  }

  const operations = {
    _elCont: elCont,
    _siteNavConfig: tool.siteNavConfig,
    _subMenus: subMenus,
    /** Older pages still call it. */
    run() {},
    getCartElem: () => findBar()?.querySelector(".sn-cart") ?? undefined,

    writeLoginInfo(changes?: Partial<SiteNavConfig>): void {
      tool.mix(config, changes);
      Global._writeLoginInfo();
    },
    _writeLoginInfo(): void {
      elCont.siteNavElem = findBar();
      const area = (elCont.loginInfo = document.getElementById("login-info"));
      if (!area) return;
      // This operation can run again, and the old logo must go first or the bar would show two.
      logo?.remove();
      logo = homeLogo();
      if (logo) area.before(logo);
      const subUserNick = asString(pageConfig().subUserNick);
      if (subUserNick) fill(area, ...subAccountGreeting(subUserNick));
      else askAndGreet();
    },
    /** For pages on which the visitor has signed in without leaving. */
    updateLoginInfo(): void {
      Global._forgetVisitor();
      askAndGreet();
    },

    _initUserInfo(info: UserInfo, bar: HTMLElement | null | undefined, urls: SiteNavConfig): void {
      const area = elCont.loginInfo;
      if (!area) return;
      fill(area, ...(info.isLogin ? greeting(info, urls) : invitation(urls)));
      // Without a login there are no member details to wait for, so the list is fired now and
      // nothing further is requested.
      if (!info.isLogin) {
        Global._fireMemberInfoReadyFnList();
        return;
      }

      const nickLink = (bar || area).querySelector<HTMLElement>(".j_UserNick");
      // A bar 980 pixels wide limits the name to 80px, while one of exactly 990 leaves it alone.
      const barBody = document.getElementById("sn-bd");
      if (nickLink && barBody && barBody.offsetWidth < narrowBarPx) nickLink.style.maxWidth = narrowNickWidth;
      const { notNeedMemberInfo, isSellerSite } = pageConfig();
      // The receiver is registered before the details are requested below. International pages,
      // and those that set `notNeedMemberInfo`, register none, yet the request is still made.
      if (!isInternational() && !notNeedMemberInfo)
        Global.memberInfoReady(isSellerSite ? Global._initSellerFlag : Global._initMemberInfoDetail);
      Global._initMemberInfo();
    },
    _initSellerFlag: (info: UserInfo) => showSellerMark(info, elCont.siteNavElem, config),
    _initMemberInfoDetail: (info: UserInfo) => showMemberDetails(info, elCont),
    handleMemberLevel: showMemberLevel,

    _addMenu(menu: HTMLElement) {
      const body = addKeyboardSupport(menu);
      if (body) subMenus.push(body);
    },
    _init(): void {
      for (const start of [startBar, signOutOfPaymentToo, runCommonScript]) guarded(start, undefined);
    },
  };
  // This is the same object as `state.Global`, extended in place. The operations above can refer
  // to it because they run only after this assignment.
  const Global: Login & typeof operations = Object.assign(state.Global, operations);

  function startBar() {
    const bar = findBar();
    if (!bar) return;
    bar.setAttribute("role", "navigation");
    for (const menu of bar.querySelectorAll<HTMLElement>(".sn-menu")) Global._addMenu(menu);
    let showAgain: (() => void) | undefined;
    followVisitor(Global, ({ isLogin, isMallSeller }) => {
      // Undoes what was hidden for the previous visitor before deciding for the new one, so that
      // hiding never piles up when the visitor changes.
      showAgain?.();
      showAgain = isLogin && isMallSeller ? hideSellerItems(bar) : undefined;
    });
  }

  // Must come before the login area is written, because `homeLogo` reads this setting to decide on
  // the link home.
  if (!isFrontPage()) pageConfig().showSiteNavLogo = true;
  tool.contentReady("login-info", () => Global._writeLoginInfo());
  // The browser may have kept the page while the visitor signed in or out elsewhere.
  whenBack(() => {
    // A sub-account's greeting comes from the page's settings, and asking for the login status
    // would overwrite it.
    if (!pageConfig().subUserNick) Global.updateLoginInfo();
  });
  tool.contentReady("site-nav", () => Global._init());
}

export default { init };
