/*
 * Reads a fragment's name from the floor's JSON config and has `fillFloor` show, in the floor's
 * content, what the mall's tool fetches by that name.
 */
import { mallNamespace } from "../../../src/mallnav/api";
import { valueAt } from "../../../src/shared/values/objects";
import { parseJson } from "../../../src/shared/values/parse-json";
import { fillFloor } from "../../shared/fill-floor";

/** Shows the goods of the fragment that `config` names. */
export default function goodsFloor(floor: HTMLElement, config: string) {
  const fragment = valueAt(parseJson(config), "fragment");
  fillFloor(floor.querySelector(".floor-content"), (show) =>
    mallNamespace().globalToolFn.requestFragment(fragment, show),
  );
}
