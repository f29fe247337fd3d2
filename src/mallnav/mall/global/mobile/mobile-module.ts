import type { Tessel } from "../../../../platform/tessel/page-framework";
import { guarded } from "../../../../shared/guarded";
import { memberCentreHosts } from "../../../../shared/settings/mall";
import { serviceUrl } from "../../common/environment";
import { createLazyRunner, pointerAndKeyActions } from "../../common/lazy-runner";
import { followVisitor } from "../../common/login";
import { pageConfig } from "../../common/page-config";
import type IndicatorClass from "../indicator/indicator";
import { type MallNamespace, mallNamespace } from "../namespace";
import { sampleKeyboardUse } from "../samples";
import { startControls } from "./controls";
import { armTriggers } from "./triggers";

const phoneStartDelayMs = 100;
const feedbackDelayMs = 1000;

export function declareMobileModule(framework: Tessel) {
  framework.add(
    "mui/globalmodule/global-mod-m",
    (_, _dom, _event, _cookie, Indicator) => start(framework, Indicator),
    {
      requires: ["dom", "event", "cookie", "mui/prompt/indicator/index"],
    },
  );
}

function start(framework: Tessel, Indicator: typeof IndicatorClass) {
  const mall = mallNamespace();
  const { Global, globalToolFn: toolkit } = mall;
  // The city selector keeps its waiting list here.
  Object.assign(mall.instance, { _isCitySelectorStatusReady: false, _citySelectorStatusReadyFnList: [] });
  hideHeaderInApps(framework);

  const steps = [
    () => fillFooter(mall),
    () => sampleKeyboardUse(framework),
    () => armTriggers(framework, mall, Indicator),
    () => startControls(framework, toolkit),
    () => loadFeedback(framework, mall),
  ];
  const runSteps = () => {
    for (const step of steps) guarded(step, undefined);
  };
  const smartLazy = createLazyRunner({ actions: pointerAndKeyActions });
  const runLazily = () =>
    framework.ready(() =>
      framework.UA.mobile ? framework.later(runSteps, phoneStartDelayMs) : smartLazy(runSteps),
    );

  if (!pageConfig().controlModuleOwn || Global.isMainReady) return runLazily();
  framework.log("::global::module lazy close");
  Global.on("mainReady", function onMainReady() {
    Global.detach("mainReady", onMainReady);
    framework.log("::global::main content ready");
    runLazily();
  });
}

/** The apps have a title bar of their own. Where the server has seen the app, it has marked the page already. */
function hideHeaderInApps({ DOM }: Tessel) {
  if (pageConfig().bizId || !/orvqapp\(/i.test(navigator.userAgent)) return;
  if (!DOM.hasClass("#mallPage", "mui-global-detector-app")) DOM.addClass("#header", "hidden");
}

function fillFooter({ Global, globalToolFn: toolkit }: MallNamespace) {
  const user = document.getElementById("J_FooterUser");
  const action = document.getElementById("J_FooterUserAction");
  if (!user || !action) return;
  const { innerHTML: invitation } = action;
  const invitationUrl = action.getAttribute("href") ?? "";
  followVisitor(Global, ({ nick }) => {
    // The nick is escaped already.
    setLink(
      user,
      nick || "登录",
      nick ? serviceUrl(memberCentreHosts, "/mobile/home/mainPage.htm") : toolkit.getLoginUrl(),
    );
    if (nick) setLink(action, "退出", toolkit.getLogoutUrl());
    else setLink(action, invitation, invitationUrl);
  });
}

function setLink(link: HTMLElement, markup: string, href: string) {
  link.innerHTML = markup;
  link.setAttribute("href", href);
}

function loadFeedback(framework: Tessel, { globalToolFn: toolkit }: MallNamespace) {
  const version = pageConfig().feedbackM;
  if (!version) return;
  const url = `${toolkit.getAssetsHost("g")}/mui/innerfbk/${version}/feedback-m.js?t=1`;
  framework.later(() => framework.getScript(url), feedbackDelayMs);
}
