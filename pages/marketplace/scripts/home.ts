/*
 * Brings the marketplace's front page to life around its top bar, and does nothing if no bar is
 * found. `start` sets up the bar, writes greeting and region, then asks for further features, each
 * set up in its own callback.
 */
import { findTopBar, type TopBar } from "../../../src/mallnav/api";
import { whenBack } from "../../../src/shared/departure";
import { element } from "../../../src/shared/markup";
import { isModifiedClick } from "../../../src/shared/modified-click";
import { findRegion } from "../../../src/shared/regions";
import { safeUrl } from "../../../src/shared/urls/safe-url";
import { asRecord, asString } from "../../../src/shared/values/objects";

/**
 * A missing element or an empty text changes nothing, so the markup's own words stay.
 */
function setText(id: string, text: string | undefined) {
  const target = document.getElementById(id);
  if (target && text) target.textContent = text;
}

function greet({ util }: TopBar) {
  const isMember = util.isLogin();
  setText("greeting", `Hi，${isMember ? util.getNick() : "你好"}`);
  setText("sign-in", isMember ? "切换账号" : "登录");
}

/**
 * The sale's shape is unknown, so its fields are read through helpers and its address passes
 * `safeUrl`. Without a title nothing is shown.
 */
function announceSale(sale: unknown) {
  const { title, href } = asRecord(sale);
  const link = element("a", { href: safeUrl(href), class: "sale" }, asString(title));
  if (title) document.getElementById("news")?.prepend(element("li", {}, link));
}

function start(bar: TopBar) {
  bar.init();
  greet(bar);
  // The browser may have kept the page while the visitor signed in or out elsewhere.
  whenBack(() => greet(bar));
  setText("region", findRegion(bar.util.getCookie("thw").toUpperCase())?.countryName);

  bar.use("fn-login", (_, { Mini }) => {
    document.getElementById("sign-in")?.addEventListener("click", (event) => {
      // A click with a modifier key, such as one for a new tab, keeps the link's normal effect.
      if (isModifiedClick(event)) return;
      event.preventDefault();
      Mini.popup(() => greet(bar));
    });
  });
  // The date is the UTC day as eight digits, year first.
  bar.use("fn-suggest", (_, suggest) =>
    suggest.init({ node: "q", date: new Date().toISOString().slice(0, 10).replace(/-/g, "") }),
  );
  bar.use("fn-super-bowl", (_, SuperBowl) => new SuperBowl().init(announceSale));
  bar.use("fn-browser-update", (_, BrowserUpdate) => new BrowserUpdate());
  bar.plugin.showSideBar?.();
}

const bar = findTopBar();
if (bar) start(bar);
