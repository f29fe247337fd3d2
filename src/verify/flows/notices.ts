// The refusal, the wait notice and the app-upgrade notice.

import { element } from "../../shared/markup";
import { sendImage } from "../../shared/network/beacon";
import { riskReportHost } from "../../shared/settings/risk-control";
import { safeUrl } from "../../shared/urls/safe-url";
import { baseTemplate, type Content, identifierParagraph, markup } from "../page/base-template";
import type { RenderProps } from "../page/config";
import { environment } from "../page/environment";
import { unfilledToken } from "../page/identifier-value";
import { imageUrl } from "../page/images";
import { isCheckUrl, parseWebUrl } from "../page-url";
import { languageOf } from "../texts/choose";
import { retryText } from "../texts/retry-texts";
import { feedbackLink, linkIds } from "../utils/feedback-link";
import { pureRender } from "../utils/frame-messages";
import { close } from "../utils/return";
import type { Flow } from "./flow";
import pureStyles from "./pure-deny-wait.css?inline";

type Kind = "deny" | "wait";

export const denyFlow: Flow = {
  // `pureDenyWait` is looked at first, so it wins over `appUpgrade`. Unlike upgradeFlow, a refusal
  // shows the upgrade button on desktops too, with the identifier and the way back below it.
  template(props) {
    if (props.pureDenyWait) return pureNotice("deny", props);
    if (!props.appUpgrade) return notice("deny", props);
    return upgradeNotice(props, upgradeButton(props), identifierParagraph(props), backLink(props));
  },
  render(props) {
    // This waits for `render`, because the notice is not yet in the document while `template`
    // runs.
    if (props.pureDenyWait) pureRender("deny");
    if (props.appUpgrade) sendUpgradePixel(props);
  },
};

export const waitFlow: Flow = {
  template: (props) => (props.pureDenyWait ? pureNotice("wait", props) : notice("wait", props)),
  render(props) {
    if (props.pureDenyWait) pureRender("wait");
  },
};

export const upgradeFlow: Flow = {
  // Off mobile devices this passes false in place of the button, and the notice is only images and
  // text.
  template: (props) => upgradeNotice(props, props.isMobile && upgradeButton(props)),
  render: sendUpgradePixel,
};

const image = (src?: string) => element("img", { id: "bg-img", class: "bg-img", src, alt: "" });
const warning = (text?: string) => element("div", { class: "warnning-text" }, markup(text));

/**
 * The refusal and the wait notice differ in their text, whose key starts with the kind, as in
 * "deny-h5-tips", and in the retry button, which only a wait on a mobile device gets.
 */
function notice(kind: Kind, props: RenderProps) {
  const { customImage, showCenterClose, languageConfig: texts } = props;
  const closeButton = { type: "button", id: "js-btn-submit-close", class: "btn-submit-close" };
  return baseTemplate(
    props,
    element(
      "div",
      { class: "bannar" },
      image(customImage),
      warning(texts[`${kind}-h5-tips`]),
      !!showCenterClose && element("button", closeButton, texts["close-btn-text"]),
      kind === "wait" && props.isMobile && retryButton(props),
      identifierParagraph(props),
      backLink(props),
    ),
  );
}

/** The server lets the visitor in once there is room. At a URL of its own, the notice would only load itself. */
const retryButton = (props: RenderProps) =>
  element(
    "button",
    {
      type: "button",
      class: "btn-submit-close",
      onclick: () => (isCheckUrl() ? close() : location.reload()),
    },
    retryText(languageOf(props)),
  );

function pureNotice(kind: Kind, props: RenderProps) {
  const texts = props.languageConfig;
  // An empty or missing short text falls back to the one of the full page: "wait-pure-tips", then
  // "wait-h5-tips".
  const text = markup(texts[`${kind}-pure-tips`] || texts[`${kind}-h5-tips`]);
  // This notice goes without baseTemplate and brings its own styles. The import with `?inline`
  // yields the CSS as a string, which has no effect until it stands in a style element.
  return element(
    "div",
    {},
    element("style", {}, pureStyles),
    element(
      "div",
      { id: kind, role: "alert" },
      element("img", { src: imageUrl(`${kind}-icon`), alt: "", width: 14, height: 14 }),
      element(
        "div",
        { class: "deny-text" },
        element("div", { dir: "auto" }, text),
        feedbackLink(texts["feedback-link"], linkIds.pure, props.uuidOrigin, props),
      ),
    ),
  );
}

/**
 * `rest` follows the text in the given order. Its entries may be false or undefined, as a button
 * or a back link that doesn't apply is.
 */
function upgradeNotice(props: RenderProps, ...rest: Content[]) {
  const { upgradeHeaderImage, upgradeImage, upgradeText, languageConfig: texts } = props;
  const headerImage = element("div", { class: "header-inner-img" });
  // JSON.stringify adds the quotes and escapes those within the URL. Without them, an address such
  // as "a (1).png" would make the declaration invalid, and there would be no image.
  headerImage.style.backgroundImage = `url(${JSON.stringify(upgradeHeaderImage || imageUrl("upgrade-header"))})`;
  return baseTemplate(
    props,
    element(
      "div",
      { class: "bannar app-upgrade" },
      element("div", { class: "header-img" }, headerImage),
      image(upgradeImage || imageUrl("upgrade")),
      warning(upgradeText || texts["upgrade-text"]),
      ...rest,
    ),
  );
}

function upgradeButton({ upgradeUrl, upgradeBtnText, upgradeBtnColor, languageConfig }: RenderProps) {
  const href = safeUrl(upgradeUrl);
  const text = upgradeBtnText || languageConfig["close-btn-text"];
  const attributes = { id: "upgrade-btn", class: "upgrade-btn" };
  // Link and button share id and class, so the same styles and lookups fit both. The button is for
  // a missing URL or one that safeUrl gives nothing for.
  const button = href
    ? element("a", { ...attributes, href }, text)
    : element("button", { ...attributes, type: "button" }, text);
  // A value that is no colour is ignored by the style object, and the stylesheet's colour stays.
  if (upgradeBtnColor) button.style.backgroundColor = upgradeBtnColor;
  return button;
}

function backLink({ languageConfig }: RenderProps) {
  const { isMobile, isAjax } = environment();
  const { referrer } = document;
  // The link is for desktop pages that were opened as a whole, not by a request of the page around
  // them, and only if the referrer parses as a web URL. With an empty referrer there is nowhere to
  // go back to.
  if (isMobile || isAjax || referrer.includes("___qzd___") || !parseWebUrl(referrer)) return undefined;
  return element(
    "a",
    { class: "back-referrer", href: referrer },
    element("img", { class: "back-up-img", src: imageUrl("back"), alt: "" }),
    languageConfig["previous-page"],
  );
}

/** Counts how often the upgrade notice is shown. */
function sendUpgradePixel({ uuidOrigin }: RenderProps) {
  // Without an identifier, or with a test value or the placeholder that nobody has filled in,
  // nothing is counted. The placeholder is encoded for the comparison because `uuidOrigin` holds
  // the identifier in its encoded form.
  if (!uuidOrigin || ["test", encodeURIComponent(unfilledToken)].includes(uuidOrigin)) return;
  // Encoding the identifier once more would turn each "%" in it into "%25".
  sendImage(`//${riskReportHost}/ts?ext=24&uuid=${uuidOrigin}`);
}
