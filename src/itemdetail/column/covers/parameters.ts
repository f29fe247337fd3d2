/*
 * Builds the cover that lists the item's parameters, once the product's props have loaded. Grouped
 * parameters come first, a headed table for each group, and the ungrouped ones follow in a table
 * of their own if there are any.
 */
import { flatMap } from "../../../shared/values/arrays";
import { div, element, fill, pageApp } from "../../kit";
import Cover from "../../widgets/cover";

const table = (rows: [name?: string, value?: string][]) =>
  element(
    "dl",
    {},
    ...rows.map(([name, value]) => name && div("", element("dt", {}, name), element("dd", {}, value))),
  );

export default class ParametersCover extends Cover {
  constructor() {
    super({ title: "商品参数", hasFooter: true, contentFooter: "完成" });
    pageApp().product.onLoad("props", ({ groupProps, propsList }) => {
      // A group such as {"Size": [{"Width": "10"}, {"Height": "20"}]} becomes the heading "Size"
      // with two rows.
      const groups = flatMap(groupProps ?? [], (group) => Object.entries(group)).map(([name, records]) =>
        div("", element("h3", {}, name), table(flatMap(records ?? [], (record) => Object.entries(record)))),
      );
      const others = flatMap(propsList ?? [], ({ baseProps }) => baseProps ?? []);
      fill(this.body, ...groups, others.length > 0 && table(others.map(({ key, value }) => [key, value])));
    });
  }
}
