/*
 * Assembles the PC bar's public object. It stops with an error when the page has no loader, gives
 * the shared `Global` its login operations, and merges `Global`, the events and `init` into the
 * one `LMR` object. `init` starts the login area at once and leaves the plugins to the lazy
 * runner.
 */
import { loginStatusHost } from "../../../../shared/settings/mall";
import { unparam } from "../../../../shared/urls/unparam";
import { addLogin, marketplaceStatusUrl } from "../../common/login";
import { watchMainReady } from "../../common/state";
import { nickMarkup } from "../../common/text";
import events from "./event";
import LMR from "./lmr";
import plugins from "./plugin-pc";
import siteNav from "./site-nav";
import tool from "./tool";

const loader = window.rozadere;
if (!loader) throw new Error("The mall's bar needs the loader");

const Global = addLogin(LMR.Global, LMR, {
  getScript: (...args) => loader.getScript(...args),
  getCookie: tool.getCookie,
  statusUrl: tool.isDaily() ? marketplaceStatusUrl() : `//${loginStatusHost}/login_api.do`,
  readMore: (read) => ({
    displayNick: nickMarkup(read("dnk") || read("_nk_")),
    tag: unparam(read("uc1")).tag,
  }),
});
watchMainReady(Global);

/**
 * `Object.assign` returns `LMR` itself, so modules that imported it earlier see these members too.
 */
const state = Object.assign(LMR, {
  Global,
  Event: events,
  init() {
    siteNav.init(state);
    loader.config({ modules: { sizzle: { alias: "node" } } });
    tool.smartLazy(() => {
      if (document.getElementById("site-nav")) plugins.init();
    });
  },
});

// A global that the page has set already is kept, each of the two names on its own.
Object.assign(window, { LMR: window.LMR || state, VNDQ: window.VNDQ || state });

export default state;

declare global {
  interface Window {
    LMR?: object;
  }
}
