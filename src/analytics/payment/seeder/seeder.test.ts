/*
 * Sows seeds in markup placed in the document and reads them back in document order. The table
 * pins how a name is chosen for different kinds of element. The two tests after it pin what lasts
 * between calls on one seeder: the counters, the collected elements and the listeners. Each case
 * creates its own seeder, because counters left from another would change the suffixes.
 */
import { afterEach, expect, test } from "vitest";
import { createSeeder } from "./seeder";

afterEach(() => document.body.replaceChildren());

/**
 * Unmarked elements don't show up, so a hidden input or an image inside a link is expected by its
 * absence.
 */
const seeds = () => [...document.querySelectorAll("[seed]")].map((element) => element.getAttribute("seed"));

test.each([
  ['<div id="top-menu"><p><a href="/in">Sign in</a></p></div>', ["topMenu-Sign-in"]],
  [
    '<p class="ui-box fn-hide cart-list"><a id="go-on"></a><a class="sl-x more-2"></a>',
    ["cartList-goOn", "cartList-more2"],
  ],
  ['<p id="out"><b class=" lead"><a>Go!</a></b></p>', ["out-link"]],
  ['<a seed="nav-main"></a><p id="nav"><a id="main"></a></p>', ["nav-main", "nav-mainT1"]],
  [
    '<a><img id="inner"></a><img id="my-logo"><img alt="" title="Big sale"><img>',
    ["global-link", "global-my-logo", "global-Big-sale", "global-"],
  ],
  [
    '<img loading="lazy" hidden src="//img.invalid/promo/top-banner.2x.png"><img loading="lazy" hidden src="//img.invalid/">',
    ["global-imgPromoTop-banner", "global-imgIndex"],
  ],
  [
    '<input type="hidden"><input type="date"><select></select><textarea name="a[b].c-d"></textarea>',
    ["global-ipt", "global-iptT1", "global-abcD"],
  ],
  [
    '<form id="pay"><button>search now</button><input type="submit"><input name="id"></form>',
    ["pay-btnSearch-now", "pay-btn", "pay-id"],
  ],
])("%s", (markup, expected) => {
  document.body.innerHTML = markup;
  createSeeder().sow();
  expect(seeds()).toEqual(expected);
});

test("a second sowing moves each generated seed on by one", () => {
  document.body.innerHTML = "<a>一</a><a>二</a><a>三</a>";
  const seeder = createSeeder();
  expect(seeder.get(document.querySelector("a"))).toBe("global-link");
  seeder.sow();
  expect(seeds()).toEqual(["global-link", "global-linkT1", "global-linkT2"]);
  // The seeds now in the page are counted as taken, each with its counter back at 0. The first
  // link therefore gets T1 instead of its bare name, and the others follow with T2 and T3.
  seeder.sow();
  expect(seeds()).toEqual(["global-linkT1", "global-linkT2", "global-linkT3"]);
});

test("a listener replaces or clears a seed; a cleared one is tried again", () => {
  document.body.innerHTML = "<a>Go</a>";
  // One is used up by each sowing: the empty one leaves the link unmarked, the next becomes its
  // seed.
  const replacements = ["", "own"];
  const seeder = createSeeder().on("seed", (event) => {
    event.seed = replacements.shift();
  });
  seeder.sow();
  expect(document.body.innerHTML).toBe("<a>Go</a>");
  seeder.sow();
  expect(document.body.innerHTML).toBe('<a seed="own" vezezoruzav="on">Go</a>');
});
