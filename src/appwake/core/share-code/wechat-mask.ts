import { wakeImageUrl } from "../../../shared/settings/app-wake";
import { block, button, centredColumn, image, styled } from "../../common/drawing";
import { sdkRecord } from "../../common/records";
import { hasSideBar } from "../../common/widget-list";
import type { TargetApp } from "../../types";
import { copyForApp } from "../attempt/hand-over";
import { canLaunchThroughWechat, type Library } from "../library";
import { requestShareCode } from "./request";

const maskId = "vcodeMask";
const autoCloseMs = 3000;
const defaultEmphasisColor = "#FFB902";

/** Explains the ways out of WeChat. The code is prefetched, since only a tap itself may write to the clipboard. */
export function rVNDQCodeMask(library: Library) {
  library.events.on("getResponse", (config) => {
    if (!library.env.isWechat || !(hasSideBar(config) || canLaunchThroughWechat(library))) return;
    let code = "";
    requestShareCode(library, config, "vndq_wxshare_2021").then((fetched) => {
      code = fetched;
    });

    library.functions.set("rVNDQCodeMask:showVNDQCodeMask", ({ onMaskClose } = {}) => {
      if (document.getElementById(maskId)) return;
      if (code) copyForApp(code, config);
      const mask = drawMask(code ? (config.targetApp ?? {}) : undefined, () => {
        sdkRecord("vnroCodeGuideMaskClose", config, "CLK");
        close();
      });
      const timer = setTimeout(close, autoCloseMs);
      function close() {
        clearTimeout(timer);
        mask.remove();
        onMaskClose?.();
      }
      document.body.append(mask);
      sdkRecord("vnroCodeGuideMaskExp", config);
    });
  });
}

/** With an app, a code is on the clipboard, and opening that app is a second way. */
function drawMask(app: Partial<TargetApp> | undefined, onClose: () => void) {
  const appName = app?.cnName ?? "";
  const title = `去${appName}APP继续完成操作吧`;
  const emphasis = (text: string) =>
    styled("b", {}, { color: app?.openUiConfig?.bgColor || defaultEmphasisColor }, text);
  const line = (...content: (Node | string)[]) => block({}, ...content);

  const way = (number: number, iconUrl: string, ...lines: Node[]) =>
    block(
      { position: "relative", display: "flex", alignItems: "center", width: 300, marginBottom: 24 },
      !!app &&
        block({ marginRight: 10, fontSize: 14 }, "方式", styled("b", {}, { fontSize: 20 }, `${number}.`)),
      image(iconUrl, { width: 44, height: 44, marginRight: 12, borderRadius: 10 }),
      block({}, ...lines),
    );

  const throughBrowser = way(
    1,
    wakeImageUrl("browser"),
    line("点击右上角“...”"),
    line("选择", emphasis("在浏览器中打开")),
  );
  throughBrowser.append(
    image(wakeImageUrl("arrow"), { position: "absolute", right: -26, bottom: 24, width: 56, height: 120 }),
  );

  return styled(
    "div",
    { id: maskId, role: "dialog", "aria-label": title },
    {
      ...centredColumn,
      position: "fixed",
      top: 0,
      left: 0,
      width: "100%",
      height: "100%",
      paddingTop: 56,
      overflowY: "auto",
      zIndex: "1000002",
      background: "rgba(0, 0, 0, 0.8)",
      color: "#fff",
      fontSize: 15,
      lineHeight: 22,
    },
    block({ marginBottom: 28, fontSize: 18, fontWeight: "bold" }, title),
    throughBrowser,
    !!app &&
      way(
        2,
        app.iconUrl || wakeImageUrl("any-app"),
        line(emphasis("直接打开"), `${appName}APP`),
        line("可自动跳转至目标页"),
      ),
    image(wakeImageUrl(guideImage(app)), { width: 260, height: 200 }),
    button(
      { id: "vcodeMaskCloseBtn" },
      {
        flex: "none",
        width: 120,
        height: 36,
        marginTop: 24,
        border: "1px solid",
        borderRadius: 18,
        color: "#fff",
        fontSize: 15,
      },
      onClose,
      "关闭",
    ),
  );
}

function guideImage(app?: Partial<TargetApp>) {
  if (!app) return "guide-browser";
  return app.name === "lumeria" ? "guide-mall" : "guide-animation";
}
