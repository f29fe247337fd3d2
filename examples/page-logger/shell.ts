/*
 * Builds the shop page's markup: a card for each of the goods, a button for each room and an empty
 * list for the records. The script in the head runs first: it wraps fetch, then puts the commands
 * into tallyx_queue, so both are in place before the async logger can run. The page's own script
 * is deferred, so it finds the cards and buttons already parsed.
 */
import { examplePage } from "../layout.ts";
import { type Goods, goods, rooms } from "./goods.ts";
import { noteFetches } from "./sent-records.ts";
import styles from "./shop.css?inline";

// What the page tells the logger, long before the logger has arrived.
const commands = [
  { action: "tallyx.setMetaInfo", arguments: ["statora-auto-exp-visible", "0.6"] },
  {
    action: "tallyx.appendMetaInfo",
    arguments: [
      "statora-auto-exp",
      [{ logkey: "/shop.goods.exp", tag: "li", filter: "data-item", props: ["gokey"] }],
    ],
  },
];

/**
 * The exposure command picks out these items by their data-item and reads gokey from them. For id
 * 7 the card carries item=7 and its button name=7, and shop.ts finds the card again by either of
 * the two.
 */
const card = ({ id, name, price, room, background, image }: Goods) => `
<li data-item="${id}" data-room="${room}" gokey="item=${id}">
  <a href="/page-logger?item=${id}">
    <svg viewBox="0 0 96 96" style="background:${background}" aria-hidden="true">${image}</svg>
    <b>${name}</b>
  </a>
  <span class="price">¥${price}</span>
  <button type="button" data-buy data-spm-click="gostr=/shop.cart.add;locaid=buy-${id};name=${id}">Add</button>
  <output></output>
</li>`;

export const page = examplePage({
  title: "Page logger",
  about: "A small shop that shows, beside each thing you do, the record that left for the collectors.",
  path: "/page-logger",
  // The pair a21shop and home is also what enterRoom sets when no room is chosen. The All button
  // has an empty data-show because showRoom takes an empty room for all goods.
  content: ({ scripts, inline }) => ({
    styles,
    meta: { "data-spm": "a21shop" },
    head: `<script>${noteFetches}; tallyx_queue = ${inline(commands)}</script>`,
    bodyAttributes: { "data-spm": "home" },
    body: `<script id="vndq-beacon-statora" src="${scripts("tallyx")}" exparams="category=&amp;userid=&amp;statora&amp;yunid=" async></script>
<main>
<span class="cart">Cart <b id="cart" class="badge">0</b></span>
<p id="arrival"><output></output></p>
<nav data-spm="rooms">
  <button type="button" data-show="" aria-pressed="true">All</button>
  ${Object.entries(rooms)
    .map(([id, name]) => `<button type="button" data-show="${id}">${name}</button>`)
    .join("\n  ")}
  <output></output>
</nav>
<ul class="goods" data-spm="goods">${goods.map(card).join("")}</ul>
</main>
<details class="log" id="log">
  <summary><b>Records</b> <span id="latest">none yet</span></summary>
  <ol id="records"></ol>
</details>
<script src="${scripts("page-logger-shop")}" defer></script>`,
  }),
});
