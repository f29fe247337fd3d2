import { parseQuery } from "../../../shared/urls/query";
import { setting } from "../core/meta-info";
import { bus, state, tallyx } from "../core/state";
import { stringHash } from "./string-hash";

// The position code (spm) of a page is a.b.0.0: site, page, no block, no position in it.

let pageViewId = "";
let pageId = "";
/** The latest page view that was logged: its position, its code and that of the page before it. */
let logged: { position: string; code: string; previousCode: string } | undefined;

export const getPvId = () => pageViewId;

/** [a, b], or empty when the page has declared neither. Pages can overwrite `spm_ab`. */
export const currentPosition = () => (Array.isArray(tallyx.spm_ab) ? tallyx.spm_ab : []);

const metaElement = () =>
  document.querySelector<HTMLMetaElement>('meta[name="data-spm"],meta[name="spm-id"]');

export function readPagePosition() {
  // Some pages declare both parts in the meta element.
  const [a = "", b = ""] = (metaElement()?.content || "").split(".");
  storePosition(a, document.body.getAttribute("data-spm") || b);
  resetPageView();
  bus.subscribe("setMetaInfo", (key) => {
    if (key === "statora-disable-pvid") updateCode();
  });
}

function storePosition(a = "", b = "") {
  tallyx.spm_ab = a || b ? [a, b] : [];
  state.spm.data = { a, b };
}

/** From here on records belong to a new page view, which is about to be logged. */
export function startPageView(id?: string) {
  resetPageView(id);
  const { spm_cnt, spm_pre } = state.spm;
  if (spm_cnt) logged = { position: currentPosition().join("."), code: spm_cnt, previousCode: spm_pre };
}

function resetPageView(id = "") {
  pageId = id;
  pageViewId = stringHash(location.href + Date.now() + Math.random());
  const spm = state.spm;
  spm.spm_url = (location.search && parseQuery(location.search).spm) || "";
  // The link that led here carries the position of the page that it was on.
  const [a, b] = spm.spm_url.split(".");
  if (a && b) spm.spm_pre ||= `${a}.${b}.0.0`;
  updateCode();
}

export const hasPageViewIds = () => String(setting("statora-disable-pvid") ?? "true") !== "true";

function updateCode() {
  const position = currentPosition();
  const [a, b] = position;
  // A page may pass its id both in b and with the page view; the code holds it once.
  const page = pageId ? `${(b || "0").split("/")[0]}/${pageId}` : b || "0";
  const id = hasPageViewIds() ? `.${pageViewId}` : "";
  state.spm.spm_cnt = position.length ? `${a || "0"}.${page}.0.0${id}` : "";
}

export function setPageSPM(a: unknown, b: unknown, callback?: unknown) {
  const previous = currentPosition();
  storePosition(a ? String(a) : previous[0], b ? String(b) : previous[1]);
  pageId = "";
  updateCode();
  const before = previous.join(".");
  const now = currentPosition().join(".");
  // A position that is replaced before any page view had it was never a page of the visitor's.
  if (logged) state.spm.spm_pre = now === logged.position ? logged.previousCode : logged.code;
  if (setting("statora-spm-fixed") !== "1") tallyx.spmab_pre = before;
  bus.publish("setPageSPM", { spmab_pre: tallyx.spmab_pre, spmab: now });

  let meta = metaElement();
  if (!meta) {
    meta = document.createElement("meta");
    meta.name = "data-spm";
    document.head.prepend(meta);
  }
  meta.content = a ? String(a) : "";
  document.body.setAttribute("data-spm", b ? String(b) : "");
  resetLinks(document);
  if (typeof callback === "function") callback();
}

/** Has the links below an element numbered again. */
export function resetLinks(root: ParentNode) {
  for (const name of ["data-spm-max-idx", "data-spm-anchor-id"]) {
    for (const element of root.querySelectorAll(`[${name}]`)) element.setAttribute(name, "");
  }
}
