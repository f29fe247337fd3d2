/*
 * Shows a few buyers' questions as one card that leads to the full list, for the "lumeria" scene.
 * Outside the listed apps, a smart banner can later change the card's label and make its tap open
 * the app instead.
 */
import { smartBannerUiKey } from "../../shared/settings/item-detail";
import type { App } from "../app/app";
import {
  actsAsButton,
  callUpOptions,
  chevron,
  div,
  element,
  fill,
  openWindow,
  span,
  userAgentHas,
} from "../kit";

const defaultCount = 2;
const ownApps = [
  "OrvqApp(VNDQ",
  "OrvqApp(LMR",
  "CoinveraClient",
  "OrvqApp(QZOV",
  "OrvqApp(WAVURO",
  "OrvqApp(TVRQ",
];

/** What other buyers have asked. */
export default function questions(target: HTMLElement, _config: object, app: App) {
  app.product.onLoad(["askAll", "scene"], ({ linkUrl, modelList, title, showNum }, scene) => {
    if (scene !== "lumeria") return;
    if (!linkUrl || !modelList?.length) {
      // With no questions or no link, the surrounding card is hidden too, so that no empty frame
      // remains.
      if (target.parentElement?.classList.contains("module-wrap")) target.parentElement.hidden = true;
      return;
    }
    // The count is applied before entries without text are dropped, so fewer may show. A showNum
    // of "3" takes three; one that is zero or unreadable takes two.
    const entries = modelList
      .slice(0, Number.parseInt(String(showNum), 10) || defaultCount)
      .filter(({ askText }) => askText)
      .map(({ askText, answerCountText }) =>
        element("li", {}, span("mark", "问"), span("question", askText), span("aside", answerCountText)),
      );
    const viewAll = span("viewall-text", "查看全部");
    // The click handler calls whatever this variable holds at that moment, so the banner can swap
    // the action without drawing the card again.
    let open = () => openWindow(linkUrl);
    const area = element(
      "a",
      { class: "card askall-wrap", title: "问大家", ...actsAsButton, role: "link", onclick: () => open() },
      div("card-head", element("h2", {}, title || "问大家"), span("more", viewAll, chevron())),
      element("ul", { class: "askall-list" }, ...entries),
    );
    fill(target, area);

    if (userAgentHas(...ownApps)) return;
    app.onSmartbanner((banner, control) => {
      if (!control?.isShow) return;
      const callUp = banner.getInstance?.({
        ...callUpOptions(control.autoLinkKey || undefined),
        uiKey: smartBannerUiKey,
      });
      // Without a call-up object, the label and the link to the web list stay as they are.
      if (!callUp) return;
      viewAll.textContent = "打开APP查看全部";
      open = () => callUp.redirect(true);
    });
  });
}
