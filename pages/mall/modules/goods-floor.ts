import { mallNamespace } from "../../../src/mallnav/api";
import { valueAt } from "../../../src/shared/objects";
import { parseJson } from "../../../src/shared/parse-json";

/** Shows the goods of the fragment that `config` names. */
export default function goodsFloor(floor: HTMLElement, config: string) {
  const content = floor.querySelector(".floor-content");
  mallNamespace().globalToolFn.requestFragment(valueAt(parseJson(config), "fragment"), (html) => {
    if (content) content.innerHTML = html || '<p class="floor-notice">商品暂时没能加载，请稍后刷新再试</p>';
  });
}
