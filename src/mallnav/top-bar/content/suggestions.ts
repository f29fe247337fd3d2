/*
 * Adds suggestions to a search field, and a hidden field that tells where the query was typed.
 * Starting the part only publishes its methods; a caller then runs `init`, which goes by the
 * framework's version. From 1.3 on the plugin is loaded and the hidden field is added just before
 * a submit. Below that there are no suggestions, and the hidden field is added at once.
 */
import { pageFramework } from "../../../platform/tessel/page-framework";
import { element } from "../../../shared/markup";
import { suggestionHost } from "../../../shared/settings/top-bar";
import type { TopBar } from "../kernel";
import { suggestInputId } from "../menus/items";
import { scriptRelease } from "../outside-scripts";
import { frameworkVersion } from "../util/environment";

const name = "fn-suggest";
/** Tells the search service where a query was typed. */
const sourceField = "initiative_id";

interface SuggestOptions {
  /** The id of the search field. */
  node?: string;
  date?: string;
}

interface Widget {
  on(event: "beforeSubmit", listener: () => void): void;
  get(name: "form"): ArrayLike<HTMLFormElement> | undefined;
}

type Class<Instance> = new (options?: object) => Instance;

/**
 * A date of "x" gives "diaoding_x", and no date gives "diaoding_".
 */
const createInput = (date?: string) =>
  element("input", { type: "hidden", name: sourceField, value: `diaoding_${date || ""}` });

export function startSuggestions(bar: TopBar) {
  const framework = pageFramework();

  function init(options: SuggestOptions = {}) {
    if (frameworkVersion() >= 1.3) return loadPlugin(options);
    framework.log("the version of TESSEL is lower than 1.3");
    // Placed beside the search field, so that it is sent with the same form.
    bar.util.$(options.node || suggestInputId)?.parentNode?.append(createInput(options.date));
    return false;
  }

  function loadPlugin({ node, date }: SuggestOptions = {}) {
    const folder = `vndqc/search-suggest/${scriptRelease(bar, name)}/`;
    // The order counts: the callback below takes its classes by position, after `dom`. The style
    // sheet comes last and has no parameter. Inside the template text the array turns into a list
    // separated by commas.
    const ids = ["index", "plugin/history", "plugin/bts", "new_suggest.css"].map((file) => folder + file);
    framework.use(
      `dom,${ids}`,
      (_, _dom, Suggest: Class<Widget>, History: Class<unknown>, Buckets: Class<{ getBucket(): string }>) => {
        const widget = new Suggest({
          plugins: [new History()],
          sugConfig: {
            sourceUrl: `//${suggestionHost}/sug?k=1&area=c2c&bucketid=${new Buckets().getBucket()}`,
            node: `#${node || suggestInputId}`,
            resultFormat: "",
          },
          mods: { sort: ["history", "cat", "global", "list", "shop"] },
        });
        widget.on("beforeSubmit", () => {
          const form = widget.get("form")?.[0];
          // A form can be submitted more than once, for instance into another window, so the field
          // is added only when it is not there yet.
          if (form && !form.elements.namedItem(sourceField)) form.append(createInput(date));
        });
      },
    );
  }

  bar.exports(name, { init, loadPlugin, createInput });
}
