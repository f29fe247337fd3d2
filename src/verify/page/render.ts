import type { Flow } from "../flows/flow";
import { postToParent } from "../utils/frame-messages";
import { close } from "../utils/return";
import { isScratchAction } from "./action-names";
import { type Action, flows } from "./actions";
import { frameId, removeDom } from "./base-template";
import type { PageConfig, RenderProps } from "./config";
import { environment, isInFrame } from "./environment";
import { lowViewportPx, renderQRCode } from "./identifier";
import { buildProps } from "./props";

/** The last render's markup. The pure forms have no page frame by which to find it. */
let shown: HTMLElement | undefined;

/** One render of the page, from one configuration. */
export default class PunishRender {
  readonly props: RenderProps & { action: Action };

  constructor(config: PageConfig) {
    this.props = buildProps(config);
  }

  render() {
    const { props } = this;
    const { isMobile, isAjax, isInNativeSdk, isLandscape } = environment();
    const flow: Flow = flows[props.action];
    if (props.renderTemplate) {
      removeDom(frameId);
      shown?.remove();
      shown = flow.template(props);
      if (shown) document.body.append(shown);
    }
    if (isMobile && isAjax && !isInNativeSdk && !props.pureCaptcha && !props.pureDenyWait) mobileFix();
    if (isLandscape) landscapeFix(props);
    flow.render?.(props, (config) => new PunishRender(config).render());
    window._render_config_ = props;
    setTitle(props);
    bindEvents(props);
    renderQRCode(props);
  }
}

function setTitle({ action, languageConfig: texts }: RenderProps) {
  const subject = action === "nlp" ? "captcha" : action;
  const hasOwnTitle = subject === "deny" || subject === "wait" || subject === "captcha";
  const title =
    (hasOwnTitle && (texts[`${subject}-title`] || texts[`${subject}-h5-tips`])) || texts["captcha-title"];
  if (title) document.title = String(title).replace(/<[^>]*>/g, " ");
}

function bindEvents({ showCenterClose, appUpgrade, upgradeUrl }: RenderProps) {
  const closesPage = (id: string) => document.getElementById(id)?.addEventListener("click", closeHandler);
  if (showCenterClose) closesPage("js-btn-submit-close");
  if (appUpgrade && !upgradeUrl) closesPage("upgrade-btn");
}

/** In a frame `close` would tell the parent that the check was passed. */
function closeHandler() {
  if (!isInFrame()) close();
  else if (!postToParent("child", JSON.stringify({ sm3Token: "not-send" }))) alert("请手动退出");
}

/** On a phone the overlay's frame can be as high as the whole page behind it. */
function mobileFix() {
  const heights = [innerHeight, outerHeight, screen.height].filter(Boolean);
  document.body.style.position = "relative";
  document.body.style.height = heights.length ? `${Math.min(...heights)}px` : "100%";
}

function landscapeFix({ action }: RenderProps) {
  if (innerHeight > lowViewportPx || !isScratchAction(action)) return;
  const bottomLine = document.querySelector<HTMLElement>(".copyright");
  if (bottomLine) Object.assign(bottomLine.style, { height: "24px", top: "auto", bottom: "6px" });
}

declare global {
  interface Window {
    _render_config_?: RenderProps;
  }
}
