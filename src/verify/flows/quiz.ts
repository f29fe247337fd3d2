/*
 * Runs a quiz widget as a flow: `template` builds the page around the widget's container and a
 * form, and `render` has the script loaded with `startQuiz` as its callback. The widget finds its
 * container by selector, so the page has to be in the document before the quiz starts. A pass ends
 * in `close`, while a failure is only reported.
 */
import { element } from "../../shared/markup";
import { asRecord } from "../../shared/values/objects";
import type { RenderProps } from "../page/config";
import { environment, isDesktopDialog } from "../page/environment";
import { flagLinkFailed } from "../utils/feedback-flags";
import { feedbackLink, linkIds } from "../utils/feedback-link";
import { close, initReferrer } from "../utils/return";
import {
  captchaPage,
  loadWidget,
  reportFailedAttempt,
  reportReady,
  verifyForm,
  widgetArea,
} from "./captcha-parts";
import type { Flow } from "./flow";
import { widget } from "./widgets";

const script = { name: "NLP", path: "/sd/quizCaptcha/0.0.15/index.js" };
const containerId = "humanix-nlp";
const dialogWidthPx = 360;

export const quizFlow: Flow = {
  template(props) {
    const form = verifyForm(props, { native: environment().isInNativeSdk ? "1" : "0" });
    return captchaPage(props, widgetArea(props, containerId), form);
  },
  render(props) {
    loadWidget(script, props, () => startQuiz(props));
    initReferrer();
  },
};

function startQuiz(props: RenderProps) {
  const Quiz = widget("quizCaptcha");
  new Quiz({
    appKey: props.HMXQAPPKEY,
    scene: "lc_register",
    renderTo: `#${containerId}`,
    token: props.HMXQTOKENSTR,
    ...(environment().isAjax && { width: dialogWidthPx }),
    // Anything but a request object is dropped, so `close` gets a transport or undefined.
    success: (outcome) => close(outcome instanceof XMLHttpRequest ? outcome : undefined),
    fail(result) {
      if (isDesktopDialog()) showTokenLink(props);
      // A result without a `code` is reported whole: `{ code: 3 }` gives 3, a bare "timeout" stays
      // "timeout".
      reportFailedAttempt(props, asRecord(result).code ?? result);
    },
    initSuccess(hasFailed) {
      if (isDesktopDialog()) {
        showTokenLink(props)?.append(element("span", { class: "tooltip-text" }, "点我反馈"));
        if (hasFailed) flagLinkFailed();
      }
      reportReady(props, "nlp");
    },
  }).init();
}

/** Some servers' pages have a place for the token. */
function showTokenLink(props: RenderProps) {
  const place = document.querySelector(".token-enc");
  if (!place) return undefined;
  // Both the start and each failure may come here, so emptying the place first keeps it to one
  // link.
  place.textContent = "";
  return place.appendChild(feedbackLink(props.HMXQTOKENSTR, linkIds.default, props.HMXQTOKENSTR, props));
}
