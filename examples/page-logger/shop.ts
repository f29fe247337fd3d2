/*
 * Runs the shop and shows what the logger sends about it. Clicks and the browser's history change
 * the room, and each such change is told to the logger as a page view of its own. In the other
 * direction, watchRecords hands over each record, which is put into words, shown beside its cause
 * and added to the list.
 */
import { callLogger } from "../../src/platform/logger";
import { element } from "../../src/shared/markup";
import { parseQuery } from "../../src/shared/urls/query";
import { fieldList } from "../fields";
import { type SentRecord, watchRecords } from "./sent-records";

const find = (selector: string) => document.querySelector<HTMLElement>(selector);
const all = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector));
/**
 * Compares values instead of building a selector, so an id from the address needs no escaping.
 * Without an id nothing matches.
 */
const cardOf = (id?: string) => all("[data-item]").find(({ dataset }) => dataset.item === id);

// The shop

const query = parseQuery(location.search);
cardOf(query.item)?.classList.add("chosen");
// Opening the page only shows the room; no page view is asked for here, unlike in enterRoom.
showRoom(query.room);
window.addEventListener("popstate", () => enterRoom(parseQuery(location.search).room));

for (const button of all("[data-buy]")) {
  button.addEventListener("click", () => {
    const cart = find("#cart")!;
    cart.textContent = String(Number(cart.textContent) + 1);
  });
}
for (const button of all("[data-show]")) {
  button.addEventListener("click", () => {
    const room = button.dataset.show;
    // pushState fires no popstate, so enterRoom has to be called by hand. For All, the whole query
    // goes from the address.
    history.pushState(null, "", room ? `?room=${room}` : location.pathname);
    enterRoom(room);
  });
}

/** Another page to the logger, though the document stays. */
function enterRoom(room = "") {
  // For the room "fruit" the logger gets the page a21shop, fruit and then a view with room=fruit;
  // without a room it gets home and all. The page is set first so that the view counts for the new
  // one.
  showRoom(room);
  callLogger("setPageSPM", "a21shop", room || "home");
  callLogger("sendPV", {}, { room: room || "all" });
}

function showRoom(room = "") {
  for (const button of all("[data-show]")) {
    button.setAttribute("aria-pressed", String(button.dataset.show === room));
  }
  // An empty room hides nothing.
  for (const goods of all("[data-room]")) goods.hidden = !!room && goods.dataset.room !== room;
}

// What left the page

// On a wide screen the list stands beside the shop.
if (matchMedia("(min-width: 64rem)").matches) find("#log")!.setAttribute("open", "");

// Not every record has a place on the page; the summary line and the list get it in any case. The
// newest record comes first, and a record's own fields win over the logger's fields of the same
// name.
watchRecords((record) => {
  const text = describe(record);
  const place = placeOf(record);
  if (place) place.textContent = text;
  find("#latest")!.textContent = text;
  const fields = fieldList({ ...record.fields, ...record.own });
  const time = element("small", {}, `${(record.time / 1000).toFixed(1)} s`);
  const about = element("summary", {}, time, text, element("b", {}, record.own.item ?? record.own.name));
  find("#records")!.prepend(element("li", {}, element("details", {}, about, fields)));
});

/**
 * A page view is known by logtype, so that is asked before gmkey. Without a known gmkey the word
 * is "record": one given to the app, which has no fields, reads "record handed to the app".
 */
function describe({ path, fields }: SentRecord) {
  if (path === "/eg.js") return "device id asked for";
  if (fields.logtype)
    return `page view ${fields["spm-cnt"]}${fields["spm-url"] ? `, from ${fields["spm-url"]}` : ""}`;
  const kind = { EXP: "exposure", CLK: "click" }[fields.gmkey ?? ""] ?? "record";
  return `${kind} ${path}`;
}

/** The place on the page beside what caused the record. */
function placeOf({ fields, own }: SentRecord) {
  // Views with mansndlog show beside the room buttons, other views at the top of the page.
  if (fields.logtype) return find(fields.mansndlog ? "nav output" : "#arrival output");
  // A card's gokey names it as item, its Add button as name; both hold the same id.
  return cardOf(own.item ?? own.name)?.querySelector("output");
}
