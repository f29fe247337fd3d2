import type { App } from "../app/app";
import { fill } from "../kit";
import { summaryRow } from "./content-module";

/** What there is to choose or, once the choice is complete, what has been chosen. */
export default function skuRow(target: HTMLElement, _config: object, app: App) {
  const { product } = app;
  const label = document.createTextNode("");
  const row = summaryRow("skuText", "选择", label);
  product.onChange(
    ["item", "feature", "selectedSku", "skuSummary"],
    ({ skuText }, { showSku }, sku, { selectInfo }) => {
      if (!showSku || !skuText) return;
      label.data = sku ? selectInfo.join(" ") : skuText;
      // The row itself stays, so that the panel can hand the focus back to it.
      if (!row.parentNode) fill(target, row);
    },
  );

  target.addEventListener("click", () =>
    product.onLoad("skuItem", ({ skuH5Url }) =>
      skuH5Url ? app.onSkuH5() : app.onSku((panel) => panel.show()),
    ),
  );
}
