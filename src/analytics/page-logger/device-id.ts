import { whenLeaving } from "../../shared/page-ready";
import { addScript } from "../../shared/script-element";
import { deviceIdHost, pageViewLogHost } from "../../shared/settings/analytics";
import { getCookie, setCookie } from "./cookies";
import { tallyx } from "./logger";

export const deviceId = () => tallyx.cna || getCookie("cna");

/** Does the device have an id from an earlier page? */
export function recallId() {
  const id = deviceId();
  if (id) tallyx.cna = id;
  return !!id;
}

/** Calls back once the device has an id, or when there is no more time to wait for one. */
export function askForId(callback: () => void) {
  let isOver = false;
  const end = () => {
    if (isOver) return;
    isOver = true;
    clearTimeout(timer);
    callback();
  };
  const timer = setTimeout(end, 5500);
  whenLeaving(end);
  addScript(getUrl(`//${pageViewLogHost}/eg.js`))
    .loaded.then(keepId, () => {})
    .then(end);
}

/** The script has set the cookie for this host, or at least the id; it is to last, and for the whole site. */
function keepId() {
  tallyx.cna = getCookie("cna") || tallyx.cna;
  if (!tallyx.cna) return;
  setCookie("cna", "", { expires: -1 });
  setCookie("cna", tallyx.cna);
}

/** The address of the script that gives the device its id. */
export function getUrl(address = `//${deviceIdHost}/eg.js`) {
  const place = /[^/]+\/(?:eg|ge)\.js/.exec(address);
  return `${!address.startsWith("http") && place ? `//${place[0]}` : address}?t=${Date.now()}`;
}
