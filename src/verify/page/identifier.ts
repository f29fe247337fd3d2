import { attempt } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { feedbackLink, linkIds } from "../utils/feedback-link";
import { isScratchAction } from "./action-names";
import type { RenderProps } from "./config";
import { environment, isDesktopDialog } from "./environment";

const defaultContainer = "captcha-qrcode";
const chineseTags = ["zh", "cn", "zh-cn", "zh_CN", "zh-CN"];
export const lowViewportPx = 420;
const veryLowViewportPx = 220;

/** The markup of the identifier block. Its QR code is drawn once it is in the document. */
export function getUUID(props: Omit<RenderProps, "uuid">) {
  const { canFeedback, uuidOrigin, languageConfig: texts } = props;
  const link = canFeedback
    ? feedbackLink(texts["feedback-link"], linkIds.default, uuidOrigin, props)
    : undefined;
  if (!uuidOrigin) return link?.outerHTML ?? "";
  return element(
    "div",
    { class: "snrq-pu-qrcode-wrap" },
    element("div", { name: defaultContainer, class: defaultContainer }),
    link ?? element("label", {}, texts["feedback-code"]),
  ).outerHTML;
}

/** Draws the identifier: as a QR code where there is room and the library has loaded, else as text. */
export function renderQRCode(props: RenderProps) {
  const { action, uuidOrigin: value, canFeedback, language, qrcodeRenderTo } = props;
  const [container] = document.getElementsByName(qrcodeRenderTo || defaultContainer);
  if (!value || !container) return;
  const isScratch = isScratchAction(action);
  const isCompact =
    (environment().isLandscape && innerHeight <= veryLowViewportPx) ||
    (isScratch && (isDesktopDialog() || innerHeight <= lowViewportPx));

  // A host page's own container outlives a render.
  container.textContent = "";
  if (isCompact) container.style.width = isScratch ? "280px" : "100%";
  if (isCompact && isScratch && canFeedback) {
    container.parentElement?.style.setProperty("line-height", "12px");
    container.append(`${chineseTags.includes(language) ? "反馈码" : "Code"}：${value}`);
  } else if (isCompact || !drawCode(container, value)) {
    container.append(canFeedback ? feedbackLink(value, linkIds.default, value, props) : value);
  }
}

/** The library throws when a link has brought an identifier too long for a code. */
function drawCode(container: Element, text: string) {
  const { QRCode } = window;
  return QRCode && attempt(() => new QRCode(container, { text, width: 80, height: 80, colorDark: "#999" }));
}
