// A grid of the items that the affiliate service recommends for one floor.
import "./cell-runtime";
import { asArray, asRecord, asString, isObject, valueAt } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { type AffiliateItem, type GridConfig, type GridItem, toGridItems, usableResults } from "./items";
import { itemsTemplate } from "./items-template";

// The runtime's base class is there only when the factory runs.
function defineView() {
  return class PcItems extends Zontiv.View {
    element = document.getElementById(this.id);
    config: GridConfig = asRecord(parseJson(this.element?.dataset.config));

    override render() {
      this.getData();
    }

    getData() {
      const [kind, id] = asString(this.config.floorId).split(",");
      if (!id) return this.renderHtml();
      const data = {
        pNum: 0,
        pSize: this.config.num,
        refpid: ADLQ_UTIL.getPid(),
        [kind === "qie" ? "qieId" : "floorId"]: id,
      };
      gatxRequest(
        { api: "gatx.adlume.union.xt.en.api.entry", v: "1.0", ecode: 0, AntiCreep: true, data },
        (response) => {
          const results = asArray(valueAt(response, "data", "recommend", "resultList")).filter(isObject);
          this.renderHtml(this.fixData(usableResults(results)));
        },
        () => this.renderHtml(),
      );
    }

    fixData(results: AffiliateItem[]) {
      return toGridItems(results, this.config);
    }

    renderHtml(list: GridItem[] = []) {
      const { id, element } = this;
      if (!element) return;
      this.setHTML(id, Zontiv.tmpl(itemsTemplate, { list, id }));
      // Until now the page has reserved room for the grid.
      element.style.minHeight = "auto";
      if (list.length) Glazy.collect(element, "[data-src]").check();
    }
  };
}

window.define?.("pc-items", [], defineView);
