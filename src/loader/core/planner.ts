import { flatten } from "../../shared/values/arrays";
import { cloneJson } from "../../shared/values/parse-json";
import { Loader } from "./loader";
import { resolveAliases } from "./modules/registry";

/**
 * The requests that a loader with this seed would make for modules and their dependencies, for a shell that
 * includes those files itself. What the page has `before` is left out.
 */
export function planCombos(seed: object, ids: string[], before: string[] = []) {
  const loader = new Loader();
  // Dependencies stand first, so that a module's own styles override theirs. The seed is copied because
  // configuring writes to its packages, and shells inline it afterwards.
  loader.config({ combine: true, ...cloneJson(seed), requireModsPre: true });
  const request = new loader.Loader.ComboLoader();
  const needs = (wanted: string[]) =>
    request.calculate(resolveAliases(loader.Loader.Utils.createModules(wanted)));
  const present = needs(before);
  const { js = [], css = [] } = request.getComboUris(
    needs(ids).filter((module) => !present.includes(module)),
  );
  return {
    scripts: js.map(({ uri }) => uri),
    styleSheets: css.map(({ uri }) => uri),
    /** The ids of the modules in `styleSheets`, for `g_config.loadedCss`. */
    styles: flatten(css.map(({ mods }) => mods)).map(({ id }) => id),
  };
}
