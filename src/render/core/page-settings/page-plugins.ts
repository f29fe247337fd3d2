import type { PageDocument } from "../../../pagedata/api";
import { callLogger } from "../../../platform/logger";
import { asRecord, asString, valueAt } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";

/** Logs which variant of the page the smart UI has chosen, and passes it on to where links lead. */
export function applyPellmarTracking(data: PageDocument) {
  const task = asRecord(valueAt(data, "trackMap", "$page"));
  const paramsOf = (names: unknown) =>
    asString(names)
      .split(",")
      .filter((name) => task[name])
      .map((name) => `${name}=${encodeText(task[name])}`)
      .join("&");

  if (task._expose) callLogger("record", "/hippalon-platform.pellmar.general", "EXP", paramsOf(task._expose));
  if (!task._click) return;
  document.body.addEventListener("click", ({ target }) => {
    if (!(target instanceof HTMLAnchorElement) || target.hasAttribute("pellmar")) return;
    // A query would make a jump within the page load it anew, and break a phone number, an address or a script.
    if (/^(tel|sms|mailto|javascript):/.test(target.protocol) || target.matches('[href^="#"]')) return;
    target.search += `&${paramsOf(task._click)}`;
    target.setAttribute("pellmar", "true");
  });
}

/** Two apps on the iPhone ignore links that ask for a new window. */
export function fixLinkTargets() {
  if (!/iPhone.*(OrvqApp\(SKVQ|ImgoTV-iphone)/.test(navigator.userAgent)) return;
  document.addEventListener("click", ({ target }) => {
    if (target instanceof Element) target.closest("a")?.setAttribute("target", "_self");
  });
}
