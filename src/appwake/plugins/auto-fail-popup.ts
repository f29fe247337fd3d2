import { wakeImageUrl } from "../../shared/settings/app-wake";
import { isTrue } from "../../shared/values/flags";
import { block, button, centredColumn, cssUrl, image, px2rem, styled } from "../common/drawing";
import { sdkRecord } from "../common/records";
import { globalConfig } from "../common/shared-values";
import type { PluginHost } from "../types";

const title = "打开VendaroApp";

/** Asks once more when the app hasn't opened by itself: browsers allow more after a tap. */
export function autoFailPopup(cbmq: PluginHost) {
  cbmq.on("beforeEvokeFail", (context) => {
    const { afPOPGid = "", sdkModeGid } = globalConfig().get().gidConfig ?? {};
    const isWanted =
      context.isAuto && context.callTarget === "vendaro" && isTrue(context.popAfterAutoOpenFail);
    if (!isWanted || (sdkModeGid && !afPOPGid)) return;

    const popup = drawPopup({
      onOpen() {
        popup.remove();
        cbmq.callApp({ trigger: "auto_fail_pop", cbmqGid: afPOPGid, targetUrl: context.finalTargetUrl });
        sdkRecord("autoFailPopEvoke", context, "CLK");
      },
      onCancel() {
        popup.remove();
        sdkRecord("autoFailPopClose", context, "CLK");
      },
    });
    document.body.append(popup);
    sdkRecord("autoFailPopExp", context);
  });
}

const shadow = (offset: number, rgb: string) => `0 ${px2rem(offset)} ${px2rem(10)} rgba(${rgb}, 0.3)`;

function drawPopup({ onOpen, onCancel }: Record<"onOpen" | "onCancel", () => void>): HTMLElement {
  const open = button(
    { id: "CBMQ_manualPopCallApp" },
    {
      width: 240,
      height: 34,
      borderRadius: 20,
      background: "linear-gradient(to right, #FF7001, #FF8805)",
      boxShadow: shadow(4, "255, 112, 1"),
      color: "#fff",
      fontSize: 14,
      fontWeight: "bold",
      lineHeight: 34,
    },
    onOpen,
    "现在打开",
  );
  const cancel = button(
    { id: "CBMQ_manualPopCancel" },
    { marginTop: 12, paddingBottom: 2, color: "#bbbbbb", fontSize: 14, lineHeight: 14 },
    onCancel,
    "下次再说",
  );
  return styled(
    "div",
    { id: "CBMQ_manualPopBox", role: "dialog", "aria-label": title },
    {
      ...centredColumn,
      position: "fixed",
      top: "50%",
      left: "50%",
      width: 294,
      height: 200,
      marginTop: -160,
      marginLeft: -147,
      borderRadius: 16,
      zIndex: "1000000",
      background: `#fff ${cssUrl(wakeImageUrl("card"))} center / cover`,
      // The page stays usable, so there is no mask. The halo sets the card off from white ones below it.
      boxShadow: `${shadow(6, "0, 0, 0")}, 0 0 ${px2rem(48)} ${px2rem(8)} rgba(0, 0, 0, 0.4)`,
      fontFamily: "PingFang SC, Helvetica Neue, sans-serif",
      textAlign: "center",
    },
    image(wakeImageUrl("vendaro-badge"), {
      position: "absolute",
      top: -30,
      left: "50%",
      width: 80,
      height: 80,
      marginLeft: -40,
    }),
    block(
      { height: 20, marginTop: 56, color: "#111111", fontSize: 18, fontWeight: "bold", lineHeight: 20 },
      title,
    ),
    block(
      { height: 16, marginTop: 14, color: "#666666", fontSize: 14, lineHeight: 16 },
      "大牌试用，每日爆款更多福利等你来",
    ),
    block({ ...centredColumn, width: 254, height: 64, marginTop: 16 }, open, cancel),
  );
}
