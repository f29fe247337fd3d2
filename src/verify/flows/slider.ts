/*
 * Runs the slider check, either in the common frame or bare for embedding. `render` loads a script
 * whose loader is then asked for the slider module, and the module is started with options whose
 * callbacks carry the results on. An answer goes to the host page's `humanixCallback` if there is
 * one, and otherwise is sent by request, which may bring a new check through `renderAnew`. Failure
 * codes gather on `window`, where they outlast a single check.
 */
import { attempt } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { errorMessage } from "../log-beacon";
import { removeDom } from "../page/base-template";
import { callIfGiven, customConfig, type RenderProps, type SliderAnswer } from "../page/config";
import { flagLinkReady, highlightLink, setLinkErrorCodes } from "../utils/feedback-flags";
import { feedbackLink, linkIds } from "../utils/feedback-link";
import { pureRender } from "../utils/frame-messages";
import { widgetTimeoutMs } from "../utils/load-script";
import { log } from "../utils/log";
import { endpointUrl } from "../utils/request";
import { initReferrer } from "../utils/return";
import { nativeReport, reportStep } from "../utils/step-reports";
import { captchaPage, loadWidget, showRefreshHint, verifyForm, widgetArea } from "./captcha-parts";
import type { RenderAnew } from "./flow";
import pureStyles from "./pure-captcha.css?inline";
import { ajaxSubmit, formSubmit, submit } from "./slide-submission";
import { type SliderModule, type SliderOptions, widget } from "./widgets";

const pureLinkBlockId = "pure-snrq-feedback";
const script = { name: "Qvarc", path: "/Qvarc/Qvarc/qvarc.js" };
/** The desktop widget has no texts of its own for these. */
const localesUnknownToWidget = ["pl_PL", "uk_UA"];

export const sliderFlow = {
  template(props: RenderProps) {
    const inner = [...widgetArea(props), verifyForm(props)];
    if (!props.pureCaptcha) return captchaPage(props, inner);
    return element("div", { class: "pure-captcha" }, element("style", {}, pureStyles), ...inner);
  },
  render(props: RenderProps, renderAnew: RenderAnew) {
    loadSlider(props, renderAnew);
    initReferrer();
    if (props.pureCaptcha) pureRender("humanix");
  },
  submit,
  formSubmit,
  ajaxSubmit,
};

function loadSlider(props: RenderProps, renderAnew: RenderAnew) {
  // With `pc_native=1` in the query, a mobile page gets the desktop variant, and so the scene
  // "register" instead of "register_h5".
  const isH5 = props.isMobile && !location.search.includes("pc_native=1");
  const kind = isH5 ? "h5" : "web";
  // Takes the stage first and the error later, so that each `attempt` below can log under its own
  // name while all show the same hint.
  const logErrorAs = (what: string) => (error: unknown) => {
    showRefreshHint(props);
    log(`${what}，uuid：${props.HMXQTOKENSTR}，error：${errorMessage(error)}`);
  };
  const create = (status: string, module: SliderModule) => {
    // A bad status is reported but doesn't end the start: `init` is still tried, and if it throws,
    // the `attempt` around this function deals with it.
    if (status !== "loaded") reportStep(props, "loadErrorHMXQ", `hmxq.js_load_${status}`);
    window.hmxq = module.init(sliderOptions(props, isH5 ? "register_h5" : "register", renderAnew));
    // That `init` returned doesn't prove that a slider was drawn, so the link is flagged only if
    // this element is there.
    if (document.getElementById("hmxq_1_humanix")) flagLinkReady();
  };
  // The callback may run after this function has returned, out of reach of the `attempt` around
  // it, and so has one of its own.
  const requestModule = () =>
    widget("Qvarc").use(
      "hmxq",
      (status, module) => attempt(() => create(status, module), logErrorAs(`渲染${kind}滑块异常`)),
      { timeout: widgetTimeoutMs },
    );

  log(`开始加载${kind}滑块js，uuid:${props.HMXQTOKENSTR}`);
  loadWidget(script, props, () => attempt(requestModule, logErrorAs("加载滑块js异常")));
}

function sliderOptions(props: RenderProps, scene: string, renderAnew: RenderAnew): SliderOptions {
  const { humanixLanguage, humanixCallback, humanixSuccess } = props;
  const isLeftToHost = typeof humanixCallback === "function";
  const replaceCheck: RenderAnew = (config) => {
    // The link names the check that has just ended.
    removeDom(pureLinkBlockId);
    renderAnew(config);
  };
  let lastAnswer: string | undefined;
  function replaceCallback(answer: SliderAnswer) {
    // A second call with the same answer would find the check ended, and get a new one.
    const sent = JSON.stringify([answer.data, answer.csessionid, answer.sig]);
    // Only the last answer is compared: A, A is sent once, but A, B, A is sent three times.
    if (sent === lastAnswer) return;
    lastAnswer = sent;
    // Read once, so that the request's `ts` and the native report carry the same moment.
    const time = Date.now();
    // A host page's own `ajaxSubmit` gets neither the time nor `replaceCheck`: showing a new check
    // is then not done from here.
    if (typeof props.ajaxSubmit === "function") props.ajaxSubmit(props, answer, humanixSuccess);
    else ajaxSubmit(props, answer, humanixSuccess, time, replaceCheck);
    nativeReport(props, time);
  }
  return {
    renderTo: props.renderTo,
    appkey: props.HMXQAPPKEY,
    token: props.HMXQTOKENSTR,
    scene,
    reportUrl: `${endpointUrl(props, "report")}?x5secdata=${props.SECDATA}&`,
    ...(humanixLanguage && { language: humanixLanguage }),
    upLang: { [humanixLanguage ?? ""]: sliderTexts(props) },
    callback(answer) {
      if (isLeftToHost) return humanixCallback(false, answer);
      // Has to come before `submit`, which may leave the page.
      callIfGiven(props.preHumanixSubmit);
      submit(answer);
    },
    ...(!isLeftToHost && { replaceCallback }),
    fail: (code) => onFailedAttempt(props, code),
    error(code) {
      window.hmxqErrorCode = code;
      callIfGiven(props.humanixError, code);
    },
  };
}

function sliderTexts(props: RenderProps) {
  const { humanixLanguage = "", humanixLanguageCont: texts, isMobile, isCaptchaLanguageI18n } = props;
  const needsAllTexts =
    customConfig().humanixLanguageCont ||
    isMobile ||
    isCaptchaLanguageI18n ||
    localesUnknownToWidget.includes(humanixLanguage);
  // A desktop page in "en_US", with no custom texts and no i18n flag, passes on `SNRQMARK` alone,
  // whereas "pl_PL" passes on all texts. Without texts the result is still an object, with
  // `SNRQMARK` undefined.
  return texts && needsAllTexts ? texts : { SNRQMARK: texts?.SNRQMARK };
}

function onFailedAttempt(props: RenderProps, code: unknown) {
  // The bare form gets its link at the first failure. The test by id keeps later failures from
  // adding another, and the link has to exist before the calls below that mark it.
  if (props.pureCaptcha && !document.getElementById(linkIds.pure)) {
    const text = props.languageConfig["pure-feedback-link"];
    const link = feedbackLink(text, linkIds.pure, props.HMXQTOKENSTR, props);
    document.body.append(element("div", { id: pureLinkBlockId }, link));
  }
  window.hmxqFailCode = code;
  // Repeated codes are kept: two failures with 300 give [300, 300]. A check rendered anew on the
  // same page adds to the same list.
  window.hmxqFailCodeList = [...(window.hmxqFailCodeList ?? []), code];
  highlightLink();
  setLinkErrorCodes(window.hmxqFailCodeList);
  reportStep(props, "verifyFail", code);
  // Comes last, so that the host page's callback finds the codes already on `window`.
  callIfGiven(props.humanixFail, code);
}

declare global {
  interface Window {
    /** The slider widget, and what it has reported. */
    hmxq?: unknown;
    hmxqFailCode?: unknown;
    hmxqFailCodeList?: unknown[];
    hmxqErrorCode?: unknown;
  }
}
