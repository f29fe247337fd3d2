/*
 * Adds the customer-care widget to a console page and, on the listed hosts, starts the
 * certification check. The check reports by a window message, and a report of missing
 * certification sends the browser to the account page. The listener is registered before the check
 * starts, so that an early report isn't lost.
 */
import { whenLoaded } from "../../shared/async/page-ready";
import { element } from "../../shared/markup";
import { assetsHost } from "../../shared/settings/cdn";
import {
  careWidgetPath,
  certCheckPath,
  certDomainList,
  consoleAccountHost,
} from "../../shared/settings/content-pages";
import { secureScheme } from "../../shared/settings/url-parts";
import { asRecord } from "../../shared/values/objects";

declare global {
  interface Window {
    /** The customer-care widget. */
    orvqcareObject?: new () => unknown;
    /** The real-name certification check; it posts its result to the page. */
    stlqRealCert?: { croCheck?(): void };
  }
}

/**
 * Compared strictly, so a message without a status doesn't pass for this one.
 */
const certificationMissing = 0;

function loadScript(path: string, attributes: { crossorigin?: ""; onload(): void }) {
  document.head.append(element("script", { async: true, ...attributes, src: `//${assetsHost}${path}` }));
}

function addCareWidget() {
  loadScript(careWidgetPath, {
    crossorigin: "",
    onload: () => window.orvqcareObject && new window.orvqcareObject(),
  });
}

function onMessage({ origin, data }: MessageEvent) {
  // The whole origin has to match, scheme and port included.
  const isTrusted = certDomainList.some((host) => origin === `${secureScheme}//${host}`);
  if (!isTrusted || asRecord(data).stlqRealCertStatus !== certificationMissing) return;
  // `replace` leaves no history entry, so the Back button doesn't lead to this page and its check
  // again. The current address goes along in `from`.
  location.replace(`${secureScheme}//${consoleAccountHost}/info?from=${encodeURIComponent(location.href)}`);
}

/** False while the page has no check to run. */
function runCheck() {
  if (typeof window.stlqRealCert?.croCheck !== "function") return false;
  window.stlqRealCert.croCheck();
  return true;
}

function checkCertification() {
  // On a developer's machine the listed hosts have a port.
  const isConsole = certDomainList.some((host) => host.split(":")[0] === location.hostname);
  // A check that is already on the page runs at once; otherwise its script is loaded and the check
  // runs on load.
  if (isConsole && !runCheck()) loadScript(certCheckPath, { onload: runCheck });
}

whenLoaded(addCareWidget);
window.addEventListener("message", onMessage);
checkCertification();
