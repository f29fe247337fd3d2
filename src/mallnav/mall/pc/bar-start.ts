import { paymentLoginHosts } from "../../../shared/settings/mall";
import { record, serviceUrl } from "../common/environment";
import events from "./entries/event";

/** Lets the payment site's request leave before the page does. */
const logoutDelayMs = 20;
const commonScript = "@orvq/mui-common-script";

/** The mall's sellers have a console of their own. Returns the function that brings back what this has hidden. */
export function hideSellerItems(bar: HTMLElement) {
  const items = [".j_MyVendaro", ".j_SellerCenter"].map((selector) => bar.querySelector(selector));
  const shown = items.every(Boolean) ? items.filter((item) => !item?.classList.contains("hidden")) : [];
  for (const item of shown) item?.classList.add("hidden");
  return () => {
    for (const item of shown) item?.classList.remove("hidden");
  };
}

/** Only for a link that is there now; one that the greeting writes later is a plain link. */
export function signOutOfPaymentToo() {
  const link = document.querySelector<HTMLAnchorElement>("#J_Logout");
  if (!link) return;
  events.on(link, "click", (event: Event) => {
    event.preventDefault();
    record(serviceUrl(paymentLoginHosts, "/user/logout.htm"));
    setTimeout(() => location.assign(link.href), logoutDelayMs);
  });
}

export function runCommonScript() {
  const { rozadere } = window;
  if (!rozadere?.Config.packages[commonScript]) return;
  rozadere.use(`${commonScript}/index-pc`, (start: unknown) => typeof start === "function" && start());
}
