import { attempt } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { appendQuery } from "../../shared/urls/query";
import { baseTemplate } from "../page/base-template";
import type { RenderProps } from "../page/config";
import { environment } from "../page/environment";
import { parseWebUrl } from "../page-url";
import { endpointUrl } from "../utils/request";
import { close, rememberReturnUrl } from "../utils/return";
import type { Flow } from "./flow";

const returnFlag = "jumpReturn=true";

function entrance() {
  const { isMobile, isAjax } = environment();
  if (isMobile) return "h5";
  return isAjax ? "mini" : "pc";
}

/** A desktop dialog shows the check in a frame. Everywhere else the visitor leaves for it and comes back. */
export const identityCheckFlow: Flow = {
  template: (props) => (entrance() === "mini" ? framedCheck(props) : undefined),
  render(props) {
    const isFramed = entrance() === "mini";
    const pairs = location.search.slice(1).split("&");
    if (!isFramed && pairs.includes(returnFlag)) {
      // The flag stays in the page's URL, which may be opened again much later, or by someone else.
      const ownPairs = pairs.filter((pair) => pair !== returnFlag).join("&");
      rememberReturnUrl(appendQuery(location.origin + location.pathname, ownPairs) + location.hash);
      return close();
    }
    rememberReturnUrl();
    if (!isFramed) leaveForCheck(props);
  },
};

/** The entry to the check, which ends at "viverify" with `returnQuery`. */
function checkUrl(props: RenderProps, returnQuery: string) {
  const query = `entrance=${entrance()}&x5secdata=${props.SECDATA}`;
  const returnPoint = `${endpointUrl(props, "viverify")}?${query}&${returnQuery}`;
  return `${endpointUrl(props, "viurl")}?${query}&snrqOriginalUrl=${encodeURIComponent(returnPoint)}`;
}

function leaveForCheck(props: RenderProps) {
  const returningTo = (url: string) =>
    checkUrl(props, `originalUrl=${encodeURIComponent(appendQuery(url, returnFlag))}`);
  const topWindow = window.top ?? window;
  const topUrl =
    attempt(() => topWindow.location.href) ?? parseWebUrl(document.referrer)?.href ?? location.href;
  attempt(
    () => topWindow.location.replace(returningTo(topUrl)),
    // Browsers let a frame of another origin move the top window only after a tap. The frame goes alone then.
    () => location.replace(returningTo(location.href)),
  );
}

function framedCheck(props: RenderProps) {
  const frame = element("iframe", {
    class: "iframe-box",
    title: props.languageConfig["captcha-title"] ?? "Verification",
    src: checkUrl(props, "x5step=100"),
  });
  const checkOrigin = parseWebUrl(frame.src)?.origin;
  addEventListener("message", ({ source, origin, data }) => {
    const isFromCheck = !!source && source === frame.contentWindow && origin === checkOrigin;
    if (isFromCheck && typeof data === "string" && data.includes("smToken")) close();
  });
  props.logo = "";
  return baseTemplate(props, element("div", { class: "bannar" }, frame));
}
