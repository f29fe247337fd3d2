import { pageFramework } from "../../../platform/tessel/page-framework";
import type { TopBar } from "../kernel";
import { contentUrl } from "../util/urls";

/** The part's factory. Whether the page takes part in the big sale counts as the bar's script runs. */
export function pageFlagFactory() {
  const takesPart = window.SUPER_BOWL_IS_SHOW !== undefined;

  class SuperBowl {
    init(callback: (response: unknown) => void) {
      if (takesPart) pageFramework().jsonp(contentUrl("/go/rgn/global/super-bowl.php"), callback);
    }
  }
  return (bar: TopBar) => bar.exports("fn-super-bowl", SuperBowl);
}
