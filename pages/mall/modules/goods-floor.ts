import { mallNamespace } from "../../../src/mallnav/api";
import { valueAt } from "../../../src/shared/values/objects";
import { parseJson } from "../../../src/shared/values/parse-json";
import { fillFloor } from "../../shared/fill-floor";

/** Shows the goods of the fragment that `config` names. */
export default function goodsFloor(floor: HTMLElement, config: string) {
  const content = floor.querySelector(".floor-content");
  mallNamespace().globalToolFn.requestFragment(valueAt(parseJson(config), "fragment"), (html) =>
    fillFloor(content, html),
  );
}
