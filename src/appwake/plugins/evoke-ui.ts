import { wakeImageUrl } from "../../shared/settings/app-wake";
import { asString, type UnknownRecord } from "../../shared/values/objects";
import { button, centredRow, cssUrl, image, type Styles, setStyles } from "../common/drawing";
import { readSettings, reporting } from "../common/errors";
import { sdkRecord } from "../common/records";
import { bottomButtonType, sideBarType, topBannerType, widgetsOf } from "../common/widget-list";
import type { Config, PluginHost } from "../types";

type Widget = (cbmq: PluginHost, config: Config, json: unknown) => void;

const defaultColor = "#ff5500";
const defaultText = "打开APP";
const zIndex = "1000000";
const bannerHeight = 50;
/** iPhones from this height on have a home indicator. */
const minNotchedScreenPx = 812;

/** Draws the widgets that the configuration asks for: the first of each type. */
export function evokeUi(cbmq: PluginHost) {
  cbmq.on("getResponse", (config) => {
    const undrawn = new Map<number, Widget>([
      [bottomButtonType, bottomButton],
      [topBannerType, topBanner],
      [sideBarType, sideBar],
    ]);
    for (const { type, jsonContent } of widgetsOf(config)) {
      undrawn.get(type)?.(cbmq, config, jsonContent);
      undrawn.delete(type);
    }
  });
}

function openApp(cbmq: PluginHost, config: Config) {
  sdkRecord("evokeUIClk", config, "CLK");
  cbmq.callApp({ trigger: "evokeui", targetUrl: config.autoTargetUrl });
}

const bottomButton: Widget = (cbmq, config, json) => {
  const { btnMarginBottom } = readSettings(json, "bottomUI_JSON.parse");
  const { text, bgColor } = config.targetApp?.openUiConfig ?? {};
  const isNotched = /iphone/i.test(navigator.userAgent) && screen.height >= minNotchedScreenPx;
  const styles: Styles = {
    display: "block",
    position: "fixed",
    left: "50%",
    bottom: Number(btnMarginBottom) || 48,
    width: 120,
    height: 36,
    transform: "translateX(-50%)",
    borderRadius: 18,
    zIndex,
    background: bgColor || defaultColor,
    boxShadow: "0 2px 5px rgba(18, 18, 18, 0.25)",
    color: "#ffffff",
    fontFamily: "Helvetica,sans-serif",
    fontSize: 14,
    textAlign: "center",
    textDecoration: "none",
    whiteSpace: "nowrap",
    userSelect: "none",
    webkitUserSelect: "none",
    ...(isNotched && { marginBottom: "env(safe-area-inset-bottom)" }),
  };
  document.body.append(button({}, styles, () => openApp(cbmq, config), text || defaultText));
  sdkRecord("evokeUIExp", config);
};

const topBanner: Widget = (cbmq, config, json) => {
  const { bgImg } = readSettings(json, "topUI_JSON.parse");
  if (bgImg) {
    const place: Styles = { position: "fixed", top: 0, left: 0, height: bannerHeight };
    const banner = button(
      { "aria-label": config.targetApp?.openUiConfig?.text || defaultText },
      { ...place, width: "100%", zIndex, background: `${cssUrl(bgImg)} 0 0 / 100% 100% no-repeat` },
      () => openApp(cbmq, config),
    );
    const closeIcon = `${cssUrl(wakeImageUrl("close"))} center / 16px 16px no-repeat`;
    const close: HTMLElement = button(
      { "aria-label": "关闭" },
      { ...place, width: 46, zIndex: "1000001", background: closeIcon },
      () =>
        reporting("evokeUI_removeChild", () => {
          close.remove();
          banner.remove();
          document.body.style.paddingTop = "0";
        }),
    );
    setStyles(document.body, { paddingTop: bannerHeight });
    document.body.append(banner, close);
  }
  sdkRecord("evokeUIExp", config);
};

const sideBar: Widget = (cbmq, config, json) => {
  if (!navigator.userAgent.includes("MicroMessenger")) return;
  const settings = readSettings(json, "sidebarUI_JSON.parse");
  const { cnName = "", iconUrl, openUiConfig } = config.targetApp ?? {};
  const styles: Styles = {
    ...centredRow,
    ...sideBarPlace(settings),
    position: "fixed",
    minWidth: 50,
    height: 32,
    paddingLeft: 36,
    paddingRight: 12,
    zIndex: asString(settings.zIndex) || zIndex,
    background: asString(settings.bgColor) || openUiConfig?.bgColor || defaultColor,
    color: "#ffffff",
    fontSize: 14,
    lineHeight: 32,
  };
  const icon = image(iconUrl || wakeImageUrl("any-app"), {
    position: "absolute",
    top: "50%",
    left: 2,
    width: 26,
    height: 26,
    transform: "translateY(-50%)",
    border: "solid #fff",
    borderWidth: 1,
    borderRadius: "50%",
  });
  const arrow = image(wakeImageUrl("chevron"), { width: 7, height: 12, marginLeft: 6 });

  function onTap() {
    cbmq.callFn("rEvokeVNDQCode:evokeClick", { trigger: "sidebar", onMaskClose() {} });
    sdkRecord("sidebarUIClick", config, "CLK");
  }
  document.body.append(button({ id: "vcodeSideBar" }, styles, onTap, `打开${cnName}`, icon, arrow));
  sdkRecord("sidebarUIExp", config);
};

/** `position` is "lt", "lb", "rt" or "rb". The corners away from the screen's edge are round. */
function sideBarPlace({ position, margin }: UnknownRecord): Styles {
  const [, side, end] = /^([lr])([tb])$/.exec(asString(position) || "rt") ?? [];
  if (!side) return {};
  return {
    [end === "t" ? "top" : "bottom"]: Number(margin) || 0,
    ...(side === "l"
      ? { left: 0, borderTopRightRadius: 16, borderBottomRightRadius: 16 }
      : { right: 0, borderTopLeftRadius: 16, borderBottomLeftRadius: 16 }),
  };
}
