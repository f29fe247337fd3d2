/*
 * Runs the scratch check inside the common page frame. `render` has the widget's script loaded,
 * then gives the widget its endpoints, its texts and the callbacks through which it tells of
 * success and failure. A pass goes to `handlePass` with the widget's transport.
 */
import { element } from "../../shared/markup";
import { baseTemplate } from "../page/base-template";
import { flagLinkNotInitialized } from "../utils/feedback-flags";
import { handlePass } from "../utils/pass-cookie";
import { endpointUrl } from "../utils/request";
import { initReferrer } from "../utils/return";
import { nativeReport } from "../utils/step-reports";
import { loadWidget, reportFailedAttempt, reportReady, widgetArea } from "./captcha-parts";
import type { Flow } from "./flow";
import { widget } from "./widgets";

const script = { name: "Capscratch", path: "/dravik-static/scratch-captcha/0.0.10/index.js" };

export const scratchFlow: Flow = {
  template: (props) =>
    baseTemplate(
      props,
      element("div", { class: "bannar" }, element("div", { class: "captcha-tips" }, ...widgetArea(props))),
    ),
  render(props) {
    const { notReport } = props;
    // The loader gets `notReport` along with the script, and the same flag silences the start,
    // start failure and failed attempt below. The pass and `nativeReport` go ahead regardless of
    // it.
    loadWidget({ ...script, notReport }, props, () =>
      widget("scratchCaptcha").init({
        token: props.HMXQTOKENSTR,
        appKey: props.HMXQAPPKEY,
        questionUrl: endpointUrl(props, "newslidecaptcha"),
        verifyUrl: endpointUrl(props, "newslidevalidate"),
        x5secdata: props.SECDATA,
        language: props.humanixLanguage,
        renderTo: document.querySelector(props.renderTo),
        languageConfigJson: props.humanixLanguageConfigJson,
        verifySuccess: (_result, transport) => handlePass(transport, props),
        initSuccess: () => !notReport && reportReady(props, "capscratch"),
        initFail: () => !notReport && flagLinkNotInitialized(),
        verifyFail: (message) => !notReport && reportFailedAttempt(props, message),
        // The time is read when the widget calls, not when the options are made.
        nativeReport: () => nativeReport(props, Date.now()),
      }),
    );
    initReferrer();
  },
};
