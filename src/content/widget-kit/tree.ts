import { asArray, asRecord, asString } from "../../shared/values/objects";
import { ensureInstance, installPlugin, methodOf, type Plugin, type PluginCall } from "./plugin";

type Id = string | number;

interface TreeOptions {
  /** The URL of the data source. */
  src: string;
  /** The query key that carries the parent's id. */
  key: string;
  jsonp?: boolean;
  /** The label of a first option without a value. */
  placeholder: string;
  /** The id to preselect at each level. */
  val: Id[];
  treeType: string;
}

declare global {
  interface JQuery {
    tree: Plugin<PluginCall<TreeOptions>, TreeOptions, typeof Tree>;
  }
}

const defaults: TreeOptions = { src: "", key: "id", placeholder: "请选择", val: [], treeType: "select" };
const rootId = "0";
const requestTimeoutMs = 10_000;

/** A chain of selects, each of which lists the children of what is chosen in the one before. */
export class Tree {
  readonly options: TreeOptions;
  /** Item lists by their parent's id. */
  readonly cache = new Map<string, unknown[]>();
  /** What is chosen, one entry for each select. */
  datas: { text: string[]; value: string[] } = { text: [], value: [] };
  /** The request whose level comes next. A response to any earlier one is only cached. */
  private awaited?: JQuery.jqXHR;

  constructor(
    readonly element: JQuery,
    options?: Partial<TreeOptions>,
  ) {
    this.options = jQuery.extend({}, defaults, element.data(), options);
  }

  init() {
    this.element
      .off(".korbTree")
      .on("change.korbTree", "select", ({ currentTarget }) => this.onChoice(currentTarget))
      .on("tree:update.korbTree", () => {
        this.clear();
        this.load(rootId, 0);
      })
      .trigger("tree:update");
  }

  setValue(path: Id[]) {
    this.options.val = path;
    this.element.trigger("tree:update");
  }

  /** Returns nothing: pages read `datas`. It exists so that calling it doesn't start the tree anew. */
  getValue() {}

  // Pages call it by this spelling.
  destory() {
    this.element.off("change.korbTree");
    this.clear();
  }

  private clear() {
    this.awaited = undefined;
    this.datas = { text: [], value: [] };
    this.element.empty();
  }

  private load(parentId: string, level: number) {
    const { src, key, jsonp } = this.options;
    if (!src) return;
    const cached = this.cache.get(parentId);
    if (cached) return this.addLevel(cached, level);
    const dataType = jsonp ? "jsonp" : "json";
    const request = jQuery.ajax(src, {
      data: { [key]: parentId },
      dataType,
      cache: true,
      timeout: requestTimeoutMs,
    });
    this.awaited = request;
    request.done((response: unknown) => {
      const { code, data } = asRecord(response);
      const items = asArray(data);
      if (Number(code) !== 200 || items.length === 0) return;
      this.cache.set(parentId, items);
      if (this.awaited === request) this.addLevel(items, level);
    });
  }

  private addLevel(items: unknown[], level: number) {
    const { placeholder, val } = this.options;
    const presetId = asString(asArray(val)[level]);
    const select = jQuery("<select>").attr("aria-label", `第${level + 1}级`);
    if (placeholder) select.append(new Option(placeholder, ""));
    for (const { id, value, isleaf } of items.map(asRecord)) {
      const isPreset = presetId !== "" && asString(id) === presetId;
      const option = new Option(asString(value), asString(id), isPreset, isPreset);
      if (isleaf !== undefined) option.dataset.isleaf = String(isleaf);
      select.append(option);
    }
    select.appendTo(this.element).trigger("change");
  }

  private onChoice(select: HTMLSelectElement) {
    this.awaited = undefined;
    jQuery(select).nextAll("select").remove();
    const chosen = this.element.find<HTMLOptionElement>("option:selected").get();
    this.datas = { text: chosen.map(({ text }) => text), value: chosen.map(({ value }) => value) };
    if (!select.value) return;
    if (jQuery(select).find("option:selected").data("isleaf")) this.options.val = [];
    else this.load(select.value, chosen.length);
  }
}

export function installTree() {
  const plugin: PluginCall<TreeOptions> = function (argument, ...rest) {
    return this.each((_, element) => {
      const tree = ensureInstance(jQuery(element), "tree", Tree, argument);
      const method = methodOf(tree, argument);
      if (method) method(...rest);
      else tree.init();
    });
  };
  installPlugin("tree", { defaults, Constructor: Tree }, plugin);
  jQuery(() => plugin.call(jQuery("[data-toggle=tree]")));
}
