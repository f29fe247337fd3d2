/*
 * Starts the smart banner, of the type that the query names, and makes the tabs marked with
 * data-ui-key call up the app.
 */
import { callupVendaro, initSmartbanner } from "../../src/appwake/entries/smart-banner";

const bannerType = new URLSearchParams(location.search).get("banner") ?? "default";
initSmartbanner({ pageCode: "mainIndex", options: { bannerType } });

// These tabs exist only in the app.
for (const tab of document.querySelectorAll<HTMLElement>("[data-ui-key]")) {
  tab.addEventListener("click", (event) => {
    // Otherwise the browser would also follow the tab's link to the download page.
    event.preventDefault();
    callupVendaro({ uiKey: tab.dataset.uiKey });
  });
}
