// Starts the cells that a landing page declares: `<div id="…" mx-view="pc-items" data-config="{…}">`. It stands at
// the end of the body, after the loader, the gateway client and the cells.
import { getFitUrl } from "../../render/components/image-fitting";
import { Lazyload } from "../../render/components/lazy-images";
import { parseQuery } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import type { Html, View } from "./cell-runtime";

let lastCellId = 0;

/** Starts the cells that lie directly in a cell, or outside all. */
function startCells(parent: Element | null) {
  for (const cell of (parent ?? document).querySelectorAll("[mx-view]")) {
    if (cell.parentElement?.closest("[mx-view]") !== parent) continue;
    cell.id ||= `mx_${++lastCellId}`;
    window.require?.([cell.getAttribute("mx-view") ?? ""], (Cell: new (id: string) => View) =>
      new Cell(cell.id).render(),
    );
  }
}

class BaseView implements View {
  constructor(public id: string) {}

  render() {}

  setHTML(id: string, markup: string) {
    const element = document.getElementById(id);
    if (element) element.innerHTML = markup;
  }

  endUpdate() {
    const element = document.getElementById(this.id);
    if (element) startCells(element);
  }
}

/** A class, so that data with a member `markup` can't pass for it. */
class SafeMarkup {
  constructor(readonly markup: string) {}
}

function toMarkup(value: unknown): string {
  if (value instanceof SafeMarkup) return value.markup;
  if (Array.isArray(value)) return value.map(toMarkup).join("");
  if (value === false || value === undefined || value === null) return "";
  return String(value).replace(/["&'<>]/g, (character) => `&#${character.charCodeAt(0)};`);
}

const html: Html = (parts, ...values) =>
  new SafeMarkup(parts.map((part, index) => part + toMarkup(values[index])).join(""));

/** `data-rewrite` asks for a size. */
function loadImage(image: Element) {
  const size = asRecord(parseJson(image.getAttribute("data-rewrite")));
  const url = getFitUrl(image.getAttribute("data-src"), Number(size.width) || 0, Number(size.height) || 0);
  image.setAttribute("src", url);
  image.removeAttribute("data-src");
}

const runtime: {
  Zontiv: typeof Zontiv;
  Glazy: typeof Glazy;
  ADLQ_UTIL: typeof ADLQ_UTIL;
  gatxRequest: typeof gatxRequest;
} = {
  Zontiv: { View: BaseView, tmpl: (template, data) => template(data, html).markup },
  Glazy: {
    collect(root, selector) {
      const waiting = Array.from(root.querySelectorAll(selector));
      return {
        check() {
          for (const image of waiting.splice(0)) Lazyload.addListener(image, () => loadImage(image));
        },
      };
    },
  },
  ADLQ_UTIL: { getPid: () => parseQuery(location.search).refpid || document.body.dataset.pid || "" },
  gatxRequest(params, onSuccess, onFailure) {
    if (window.lib?.gatx) window.lib.gatx.request(params).then(onSuccess, onFailure);
    else onFailure();
  },
};

Object.assign(window, runtime);
startCells(null);
