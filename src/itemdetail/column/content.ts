import { guarded } from "../../shared/guarded";
import { div, element, pageApp, requireModules, track } from "../kit";
import type { Product } from "../model/product";
import { column, contentModuleId, floatingModules } from "../page-parts";
import type { ContentModule } from "./content-module";

/** Fills the column below the head. A module that can't be loaded, or throws, costs only its own place. */
export default class Content {
  private places = new Map<string, HTMLElement>();

  constructor(product: Product) {
    const place = (name: string) => {
      const made = element("div", { id: name, class: `module-${name}` });
      this.places.set(name, made);
      return made;
    };
    // Without an item there is nothing to say.
    product.onLoad("item", ({ title }) => {
      if (!title) return;
      const cards = column.map((names) => div("module-wrap", ...names.map(place)));
      document.getElementById("J_content")?.append(...cards, ...floatingModules.map(place));
      this.load(Array.from(this.places.keys()));
    });
  }

  private load(names: string[]) {
    const start = (...modules: ContentModule[]) => {
      for (const [index, name] of names.entries())
        guarded(modules[index], undefined, this.places.get(name)!, {}, pageApp());
    };
    const isAlone = names.length === 1;
    const onFailed = () => {
      if (isAlone) track("mods.require.err", "mods.init", { type: "error", msg: names[0] });
      else for (const name of names) this.load([name]);
    };
    // One request for all; when that fails, one for each.
    requireModules(names.map(contentModuleId), start, onFailed, isAlone ? "until there" : "once");
  }
}
