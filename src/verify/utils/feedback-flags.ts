// What has happened on the page goes into the feedback link's URL, so that the support desk sees it.
import { encodeText } from "../../shared/values/text-encoding";
import { linkIds } from "./feedback-link";

const warningColor = "#FAAD14";

/** There can be two: where the identifier is shown as text, that is a feedback link as well. */
function links() {
  const id = window._render_config_?.pureCaptcha ? linkIds.pure : linkIds.default;
  return document.querySelectorAll<HTMLAnchorElement>(`a[id="${id}"]`);
}

function rewriteUrl(rewrite: (url: string) => string) {
  for (const link of links()) link.href = rewrite(link.href);
}

export function flagFeedbackLink(name: string) {
  const flag = `&${name}=true`;
  rewriteUrl((url) => (url.includes(flag) ? url : url + flag));
}

export function highlightLink() {
  for (const link of links()) link.style.color = warningColor;
}

export function flagLinkReady() {
  flagFeedbackLink("hmxqInitSuccess");
  rewriteUrl((url) => url.replace("&netError=true", ""));
}

export const flagLinkNotInitialized = () => flagFeedbackLink("netError");

export function flagLinkFailed() {
  highlightLink();
  flagFeedbackLink("verifyFail");
}

export function setLinkErrorCodes(codes: unknown[]) {
  rewriteUrl((url) => `${url.replace(/&errorcode=.*/, "")}&errorcode=${encodeText(codes.join(","))}`);
}
