import release from "release:vndq-global";
import { pageFramework } from "../../platform/tessel/page-framework";
import type { Foreign } from "../../shared/foreign";
import { attempt, guarded } from "../../shared/guarded";
import { mayAskFor } from "./outside-scripts";
import { isVersion } from "./util/environment";
import { util } from "./util/index";

/** The kernel's keys, and beside them the part's own settings. */
export interface PartRecord {
  /** The factory has run. */
  load?: boolean;
  exports?: Foreign;
  /** They wait for `exports`. */
  callback?: UseCallback[];
  /** The name of the exported method that fills the part's menu when it first opens. */
  cbRender?: string;
  /** That method has been called. */
  isRender?: boolean;
  /** Its result. The menu opens only with a true one. */
  cbResult?: unknown;
  [setting: string]: unknown;
}

type UseCallback = (this: TopBar, bar: TopBar, exports: Foreign) => void;

/** A key of the item table, or the page's own markup. */
export type MenuEntry = string | { tpl: string };

/** `VNDQ.Global` on the marketplace's pages. */
export interface TopBar {
  version: string;
  versionName: string;
  /** Versions of outside scripts that the page's query asks for, by part. */
  v: Record<string, string>;
  util: typeof util;
  fn: Record<string, () => void>;
  config: Record<string, PartRecord>;
  /** The page's own lists for the left and the right end. */
  ui: { l?: MenuEntry[]; r?: MenuEntry[] };
  el?: HTMLElement;
  blacklist?: string[];
  isLogin: boolean;
  isIE6: boolean;
  isMobile: boolean;
  isDaily: boolean;
  isHTTPS: boolean;
  /** The cookie domain, with its leading dot. */
  host: string;
  plugin: { showSideBar?(options?: import("./content/side-bar").SideBarOptions): void };

  init(): void;
  add(name: string, factory: () => void, options?: PartRecord): void;
  get(name: string): PartRecord | undefined;
  get(name: string, key: string): unknown;
  set(name: string, key: string | PartRecord, value?: unknown): void;
  load(name: string): void;
  use(name: string, callback: UseCallback): void;
  /** Publishes, and calls back those who wait. Writing `exports` with `set` leaves them waiting. */
  exports(name: string, value: unknown): void;
  reload(): void;
}

const loginDependentParts = ["fn-core", "fn-login-info", "fn-notiqo", "fn-mini-cart"];
const menuParts = [...loginDependentParts, "fn-site-map"];
/** `fn-core` draws the whole bar anew, and with it the places that the last two fill. */
const reloadedParts = [...loginDependentParts, "fn-weekend", "fn-Wandro"];

export function createKernel() {
  const framework = pageFramework();

  const bar: TopBar = {
    version: "2.1",
    versionName: release,
    v: {},
    util,
    fn: Object.create(null),
    config: Object.create(null),
    ui: {},
    isLogin: util.isLogin(),
    isIE6: util.isIE6(),
    isMobile: util.isMobile(),
    isDaily: util.isDaily(),
    isHTTPS: util.isHttps(),
    host: util.getHost(),
    plugin: {},

    init() {
      bar.el = util.$("J_SiteNav") ?? undefined;
      const blacklist = (bar.blacklist ||= []);
      for (const [key, value] of Object.entries(framework.unparam(location.search.slice(1))))
        if (key.includes("fn-") && isVersion(value) && mayAskFor(key, value)) bar.v[key] = value;
      if (bar.el) bar.load("fn-core");
      else blacklist.push(...menuParts);
      for (const name of Object.keys(bar.fn)) if (!blacklist.includes(name)) bar.load(name);
      bar.init = () => {};
    },

    add(name, factory, options = {}) {
      bar.fn[name] = factory;
      bar.config[name] = {};
      bar.set(name, options);
    },

    get: (name: string, key?: string): Foreign =>
      key === undefined ? bar.config[name] : bar.config[name]?.[key],

    set(name, key, value) {
      Object.assign(bar.config[name] ?? {}, typeof key === "string" ? { [key]: value } : key);
    },

    load(name) {
      const record = bar.config[name];
      if (!record || record.load) return;
      record.load = true;
      attempt(
        () => bar.fn[name]?.(),
        (error) => framework.log(error, "error"),
      );
    },

    use(name, callback) {
      const record = bar.config[name];
      if (!record || typeof callback !== "function") return;
      if (record.exports) return callback.call(bar, bar, record.exports);
      (record.callback ||= []).push(callback);
      bar.load(name);
    },

    exports(name, value) {
      bar.set(name, "exports", value);
      for (const callback of bar.config[name]?.callback?.splice(0) ?? []) guarded(callback, bar, bar, value);
    },

    reload() {
      bar.isLogin = util.isLogin();
      // A part that the page has switched off stays off.
      for (const name of reloadedParts.filter((name) => bar.get(name, "load"))) {
        bar.set(name, { load: false, isRender: false });
        bar.load(name);
      }
    },
  };
  return bar;
}
