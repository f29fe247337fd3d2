/*
 * Loads the templates of the modules that the item's data assigns to the bar, renders them into
 * wrappers, and then starts the script named in each rendered target. Meanwhile a placeholder
 * handler on the shared `feTrade` data holds the cart and buy taps. The hold ends when rendering
 * is done, when loading fails, or after five seconds, whichever comes first.
 */
import { attempt, guarded } from "../../shared/guarded";
import type { App } from "../app/app";
import { element, findAll, requireModules, track } from "../kit";
import type { Product } from "../model/product";
import type { Params } from "../model/sku-types";
import type { BarPart } from "./switches";

/** The buyer can go on without them, as when they can't be loaded. */
const maxHoldMs = 5000;

const ignoreTap = () => console.log("禁用点击");

/** Modules of other teams that the item's data puts on the bar. They may take over its taps, so taps wait for them. */
export default class ActionModules {
  readonly product: Product;
  readonly app: App;
  readonly $el: HTMLElement;
  modNum = 0;

  constructor({ product, app, $el }: BarPart) {
    this.product = product;
    this.app = app;
    this.$el = $el;
    this.renderMods();
  }

  /** Holds the cart and buy taps back while `count` modules are loading. A module's own handler stays. */
  initValidator(count: number) {
    this.product.update("feTrade", {
      load(feTrade, set) {
        // The placeholder goes only where no handler is set, and is taken away only if it is still
        // the one there. A module that has put its own `buyClick` in place therefore keeps it when
        // the count drops to 0.
        for (const name of ["buyClick", "cartClick"] as const) {
          if (count >= 1) feTrade[name] ||= ignoreTap;
          else if (feTrade[name] === ignoreTap) feTrade[name] = null;
        }
        set(feTrade);
      },
    });
  }

  renderMods() {
    this.product.onLoad(["modules", "traceDatas"], (modules, traceDatas) => {
      const keys: string[] = [];
      for (const entry of modules) {
        // `registerModule` can refuse an entry, which is then neither loaded nor counted.
        if (entry.groupId !== "action" || !this.app.registerModule(entry)) continue;
        keys.push(entry.key);
        this.initValidator(++this.modNum);
      }
      // Targets may already be in the markup without any module to load, so they are still
      // started.
      if (!keys.length) return this.initMods();
      setTimeout(() => this.initValidator(0), maxHoldMs);
      requireModules(
        keys.map((key) => `${key}.xtpl`),
        (...templates: (() => string)[]) => {
          // Templates arrive in the order of `keys`, so the index pairs them up.
          this.$el.append(...keys.map((key, index) => wrap(key, templates[index]!, traceDatas)));
          this.initMods();
        },
        (error) => {
          // A failed load still releases the taps and starts the targets that are on the page.
          this.initMods();
          track("mods.action.require.err", "mods.init", { type: "error", msg: error });
        },
      );
    });
  }

  initMods() {
    const targets = findAll(this.$el, "div[data-mod-action-name]");
    this.initValidator(0);
    for (const target of targets) {
      const { modActionName = "", config: own } = target.dataset;
      const { config: inherited, module } = target.parentElement?.dataset ?? {};
      const start = (run: unknown) => {
        // The target's own config wins over its parent's, and with neither the module gets an
        // empty object. For example, `%7B%22a%22%3A1%7D` becomes `{"a":1}`. Parsing happens inside
        // `start`, so a malformed value is met under `guarded`, separately for each target.
        const config: unknown = JSON.parse(decodeURIComponent(own || inherited || "{}"));
        if (typeof run === "function") run(target, config, this.app);
        track(`init.${module || "action"}`, "mods.init");
      };
      requireModules([modActionName], (run) => guarded(start, undefined, run));
    }
  }
}

function wrap(key: string, template: () => string, traceDatas: Params) {
  // "detail-mods/deposit/index" gives "deposit/index", the name under which `traceDatas` is
  // searched. A key without a slash is kept whole, since -1 + 1 is 0.
  const name = key.slice(key.indexOf("/") + 1);
  const exposure = traceDatas[name] ? JSON.stringify(traceDatas[name]) : "";
  const wrapper = element("div", { class: "module-action-wrap", "data-exp": exposure, "data-module": name });
  const reportFailure = () => {
    const msg = `render "${key}.xtpl" error`;
    console.log(msg);
    track("mods.action.render.err", "mods.init", { type: "error", msg });
  };
  wrapper.innerHTML = attempt(() => template(), reportFailure) ?? "";
  return wrapper;
}
