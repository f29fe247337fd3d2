/*
 * Runs the slide puzzle: the page is built with the widget's area, then the script is loaded and
 * the widget started with one endpoint to get from and one to post to. A pass goes on to
 * `handlePass`.
 */
import { flagLinkNotInitialized } from "../utils/feedback-flags";
import { handlePass } from "../utils/pass-cookie";
import { endpointUrl } from "../utils/request";
import { initReferrer } from "../utils/return";
import { captchaPage, loadWidget, reportFailedAttempt, reportReady, widgetArea } from "./captcha-parts";
import type { Flow } from "./flow";
import { widget } from "./widgets";

const script = { name: "Capslide", path: "/dravik-static/slide-captcha/0.0.18/index.js?t=500" };

export const slidePuzzleFlow: Flow = {
  template: (props) => captchaPage(props, widgetArea(props)),
  render(props) {
    // The container is looked up only when this callback runs, so it must be in the document by
    // then. Without a match the widget gets null.
    loadWidget(script, props, () =>
      widget("index").initSC({
        token: props.HMXQTOKENSTR,
        appKey: props.HMXQAPPKEY,
        getUrl: endpointUrl(props, "newslidecaptcha"),
        postUrl: endpointUrl(props, "newslidevalidate"),
        x5secdata: props.SECDATA,
        language: props.humanixLanguage,
        renderTo: document.querySelector(props.renderTo),
        callback: (transport) => handlePass(transport, props),
        onload: () => reportReady(props, "capslide"),
        onerror: flagLinkNotInitialized,
        fail: (message) => reportFailedAttempt(props, message),
      }),
    );
    initReferrer();
  },
};
