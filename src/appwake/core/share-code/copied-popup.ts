import { element } from "../../../shared/markup";
import { wakeImageUrl } from "../../../shared/settings/app-wake";
import { block, button, centredColumn, centredRow, image, px2rem, styled } from "../../common/drawing";
import { sdkRecord } from "../../common/records";
import { globalConfig } from "../../common/shared-values";
import type { EvokeContext } from "../../types";
import { endsInShareCode } from "../attempt/context";
import { copyForApp } from "../attempt/hand-over";
import type { Library } from "../library";

const popupId = "CBMQ_manualFailVCodeBox";
const title = "已为您复制Sharvok";
const animationName = "CBMQ_manualFailVcodeAnimation";
const centred = "translate(-50%,-50%)";

/** The code that this failed attempt is to show, if any. It may be that of an earlier attempt. */
export const shareCodeFor = (context: EvokeContext) =>
  endsInShareCode(context) ? globalConfig().get().vnroCode : undefined;

/** After a tap that opened nothing, the visitor gets a share code in place of a download page. */
export function ruleManualFailVndqcode(library: Library) {
  library.events.on("evokeFail", (context) => {
    const code = shareCodeFor(context);
    if (!code) return;
    copyForApp(code, context);
    const app = library.config?.targetApp;
    const iconUrl = (app?.name === context.callTarget && app.iconUrl) || wakeImageUrl("vendaro");
    const popup = drawPopup(code, iconUrl, () => {
      // The first copy came without a tap, which some browsers refuse.
      copyForApp(code, context);
      popup.remove();
      sdkRecord("vcodePopClk", context, "CLK");
    });
    document.getElementById(popupId)?.remove();
    document.body.append(popup);
    sdkRecord("vcodePopExp", context);
  });
}

function drawPopup(code: string, iconUrl: string, onClose: () => void): HTMLElement {
  const scaled = (factor: number) => `{transform:${centred} scale(${factor})}`;
  return styled(
    "div",
    { id: popupId, role: "dialog", "aria-label": title },
    {
      ...centredColumn,
      position: "fixed",
      top: "50%",
      left: "50%",
      width: 294,
      padding: 24,
      overflow: "hidden",
      borderRadius: 16,
      zIndex: "1000000",
      background: "#fff",
      boxShadow: `0 ${px2rem(6)} ${px2rem(24)} rgba(0, 0, 0, 0.35)`,
      color: "#111",
      fontSize: 14,
      transform: centred,
      animation: `${animationName} 0.2s`,
    },
    element("style", {}, `@keyframes ${animationName}{0%${scaled(0)}95%${scaled(1.1)}to${scaled(1)}}`),
    image(wakeImageUrl("decoration"), { position: "absolute", top: 0, right: 0, width: 96, zIndex: "-1" }),
    block(
      { ...centredRow, fontSize: 18, fontWeight: "bold" },
      title,
      image(wakeImageUrl("tick"), { width: 18, height: 18, marginLeft: 6 }),
    ),
    block(
      { ...centredRow, marginTop: 10, color: "#555" },
      "打开",
      image(iconUrl, { width: 18, height: 18, margin: `0 ${px2rem(4)}`, borderRadius: 4 }),
      "VendaroAPP即可直达页面",
    ),
    block(
      {
        width: "100%",
        marginTop: 16,
        padding: 12,
        border: "1px dashed #ff7001",
        borderRadius: 8,
        background: "#fff7f0",
        color: "#555",
        fontSize: 13,
        textAlign: "center",
        wordBreak: "break-all",
      },
      code,
    ),
    button(
      { id: "CBMQ_manualFailVCodeCancel" },
      {
        width: "100%",
        height: 38,
        marginTop: 18,
        borderRadius: 19,
        background: "#d03f00",
        color: "#fff",
        fontSize: 15,
        fontWeight: "bold",
      },
      onClose,
      "我知道了",
    ),
  );
}
