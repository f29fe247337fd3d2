/*
 * Requests the description from the address in `detailDesc` and places a titled card in `el` for
 * the caller's `draw`. If no data comes, the card offers a retry, which runs the whole process
 * again.
 */
import type { App } from "../app/app";
import { div, element, fill, getJsonp, retryNotice } from "../kit";

export interface RendererOptions {
  app: App;
  el: HTMLElement;
}

const timeoutMs = 8000;

/** Fetches the item's description, and has it drawn into a card. */
export function loadDescription<Data>(
  options: RendererOptions,
  draw: (card: HTMLElement, description: Data) => void,
) {
  const { app, el } = options;
  app.product.onLoad("detailDesc", async ({ descUrl }) => {
    if (!descUrl) return;
    const description = await getJsonp<Data>(descUrl, {}, timeoutMs);
    const card = div("card", element("h2", {}, "商品详情"));
    // Done on each attempt, so a retry replaces the card with the notice.
    fill(el, card);
    if (description) draw(card, description);
    else card.append(retryNotice("商品详情加载失败", () => loadDescription(options, draw)));
  });
}
