import { isTrue } from "../../../shared/values/flags";
import { button, cssUrl } from "../../common/drawing";
import { readSettings, reporting } from "../../common/errors";
import { hasSideBar } from "../../common/widget-list";
import type { Library } from "../library";

/** WeChat opens no other app. A bubble points to its menu, which leads to the browser. */
export function rWechatUi({ events, env }: Library) {
  events.on("getResponse", (config) => {
    const { wxGuidePop, wxGuidePopPic } = readSettings(config.extra?.sdkConfig, "wechatUI_JSON.parse");
    if (!env.isWechat || !isTrue(wxGuidePop) || !wxGuidePopPic || hasSideBar(config)) return;
    const guide: HTMLElement = button(
      { "aria-label": "点击右上角，选择在浏览器中打开" },
      {
        position: "fixed",
        top: 0,
        right: 4,
        width: 200,
        height: 70,
        zIndex: "1000002",
        background: `${cssUrl(wxGuidePopPic)} 0 0 / 100% 100% no-repeat`,
      },
      () => reporting("wechatUI_removeChild", () => guide.remove()),
    );
    document.body.append(guide);
  });
}
