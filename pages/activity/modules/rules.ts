/*
 * Draws the given lines as an ordered list; without any, the list is empty.
 */
import { PageModule } from "../../../src/render/base/page-module";
import { element } from "../../../src/shared/markup";

export default class Rules extends PageModule<{ lines?: string[] }> {
  override render({ lines = [] }: { lines?: string[] }) {
    this.box.append(element("ol", {}, ...lines.map((line) => element("li", {}, line))));
  }
}
