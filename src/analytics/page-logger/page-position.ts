import { parseQuery } from "../../shared/query";
import { bus } from "./event-bus";
import { state, tallyx } from "./logger";
import { setting } from "./meta-info";
import { stringHash } from "./string-hash";

// The position code (spm) of a page is a.b.0.0: site, page, and no place on it.

let pageViewId = "";
let pageId = "";

export const getPvId = () => pageViewId;

const metaElement = () =>
  document.querySelector<HTMLMetaElement>('meta[name="data-spm"],meta[name="spm-id"]');

export function readPagePosition() {
  // Some pages declare both parts in the meta element.
  const [a = "", b = ""] = (metaElement()?.content || "").split(".");
  keepPosition([a, document.body.getAttribute("data-spm") || b]);
  startPageView();
  bus.subscribe("setMetaInfo", (key) => {
    if (key === "statora-disable-pvid") updateCode();
  });
}

function keepPosition([a = "", b = ""]: string[]) {
  tallyx.spm_ab = a || b ? [a, b] : [];
  state.spm.data = { a, b };
}

/** From here on records belong to a new page view. */
export function startPageView(id = "") {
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
  const [a, b] = tallyx.spm_ab;
  // A page may name its id both here and with the page view; the code holds it once.
  const page = pageId ? `${(b || "0").split("/")[0]}/${pageId}` : b || "0";
  const id = hasPageViewIds() ? `.${pageViewId}` : "";
  state.spm.spm_cnt = tallyx.spm_ab.length ? `${a || "0"}.${page}.0.0${id}` : "";
}

export function setPageSPM(a: unknown, b: unknown, callback?: unknown) {
  const previous = Array.isArray(tallyx.spm_ab) ? tallyx.spm_ab : [];
  const previousCode = state.spm.spm_cnt;
  keepPosition([a ? String(a) : previous[0]!, b ? String(b) : previous[1]!]);
  pageId = "";
  updateCode();
  const [before, now] = [previous, tallyx.spm_ab].map((position) => position.join("."));
  if (previousCode && before !== now) state.spm.spm_pre = previousCode;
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
  forgetLinks(document);
  if (typeof callback === "function") callback();
}

/** Links below an element get their positions anew. */
export function forgetLinks(root: ParentNode) {
  for (const name of ["data-spm-max-idx", "data-spm-anchor-id"]) {
    for (const element of root.querySelectorAll(`[${name}]`)) element.setAttribute(name, "");
  }
}
