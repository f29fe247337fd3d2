import { wordsOf } from "../../../platform/tessel/words";
import { cookieText } from "../../../shared/cookies";
import { decodeFormValue } from "../../../shared/urls/unparam";
import { isMobilePage } from "../common/page-config";

type Side = "Width" | "Height";

function viewportSize(side: Side) {
  const { documentElement: root, body, compatMode } = document;
  const inner = isMobilePage() && window[`inner${side}`];
  const standard = compatMode === "CSS1Compat" && root[`client${side}`];
  return inner || standard || body?.[`client${side}`] || root[`client${side}`];
}

const documentSize = (side: Side) =>
  Math.max(document.documentElement[`scroll${side}`], document.body[`scroll${side}`], viewportSize(side));

/** "" for a cookie without a value, undefined for a missing one. */
function getCookie(name: string, cookies = cookieText()) {
  if (!name) return undefined;
  const pair = cookies.split(/;\s*/).find((pair) => pair === name || pair.startsWith(`${name}=`));
  return pair && decodeFormValue(pair.slice(name.length + 1));
}

export const documentHelpers = {
  getCookie,
  addClass: (element: Element, names: string) => element.classList.add(...wordsOf(names)),
  removeClass: (element: Element, names: string) => element.classList.remove(...wordsOf(names)),
  docWidth: () => documentSize("Width"),
  docHeight: () => documentSize("Height"),
  viewportWidth: () => viewportSize("Width"),
  viewportHeight: () => viewportSize("Height"),
};
