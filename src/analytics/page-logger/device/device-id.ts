import { whenLoaded, whenOpened } from "../../../shared/async/page-ready";
import { whenLeaving } from "../../../shared/departure";
import { deviceIdHost, pageViewLogHost } from "../../../shared/settings/analytics";
import { getCookie, setCookie } from "../../common/cookies";
import { quietly } from "../../common/quietly";
import { tallyx } from "../core/state";

const idTimeoutMs = 5500;

const deviceId = () => tallyx.cna || getCookie("cna");

/** Logs that wait for the visitor to open the page, or for the id of a new device; oldest first. */
let heldLogs: ((id: string) => void)[] | undefined;

/** Sends a log with the device id, or with "" when there is none to be had. */
export function withDeviceId(sendLog: (id: string) => void) {
  if (heldLogs) heldLogs.push(sendLog);
  else sendLog(deviceId());
}

export function releaseLogs() {
  // Logs that callbacks add meanwhile go to the end of the same array, and so keep their order.
  for (const sendLog of heldLogs ?? []) quietly(() => sendLog(deviceId()));
  heldLogs = undefined;
}

/**
 * Holds all logs until `releaseLogs`. Calls back at once for a known device, on a page that is open; for a new one when
 * its id has come, or can't be waited for any longer.
 */
export function findDeviceId(onDone: () => void) {
  heldLogs = [];
  const knownId = deviceId();
  if (knownId) tallyx.cna = knownId;
  whenOpened(() => (knownId ? onDone() : requestId(onDone)));
}

function requestId(onDone: () => void) {
  let isDone = false;
  const finish = () => {
    if (isDone) return;
    isDone = true;
    clearTimeout(timer);
    onDone();
  };
  const timer = setTimeout(finish, idTimeoutMs);
  whenLeaving(finish);
  const endRequest = () => {
    storeId();
    finish();
  };
  runInFrame(getUrl(`//${pageViewLogHost}/eg.js`), endRequest);
}

/** A page isn't loaded before its own scripts are, and the collector may hang. A frame's scripts don't hold it up. */
function runInFrame(url: string, onDone: () => void) {
  const frame = document.createElement("iframe");
  // The page's own styles for frames would overrule `hidden`.
  frame.style.display = "none";
  const runIn = (place: Document) => {
    const script = place.createElement("script");
    script.onload = script.onerror = () => {
      frame.remove();
      onDone();
    };
    script.src = url;
    place.head.append(script);
  };
  // Firefox replaces a frame's first document.
  frame.onload = () => {
    const { contentWindow, contentDocument } = frame;
    // A sandboxed page can't reach into its frames.
    if (!contentWindow || !contentDocument) return whenLoaded(() => runIn(document));
    contentWindow.tallyx = tallyx;
    runIn(contentDocument);
  };
  document.body.append(frame);
}

/** The script has set a session cookie for this host, or at least `tallyx.cna`. The id is to last, site-wide. */
function storeId() {
  tallyx.cna = getCookie("cna") || tallyx.cna;
  if (!tallyx.cna) return;
  setCookie("cna", "", { expires: -1 });
  setCookie("cna", tallyx.cna);
}

/** The URL of the script that gives the device its id. */
export function getUrl(url = `//${deviceIdHost}/eg.js`) {
  const hostAndFile = /[^/]+\/(?:eg|ge)\.js/.exec(url)?.[0];
  return `${!url.startsWith("http") && hostAndFile ? `//${hostAndFile}` : url}?t=${Date.now()}`;
}
