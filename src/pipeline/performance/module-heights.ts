import { randomInt } from "../../shared/random-ids";
import { page } from "./page-facts";
import { reportSampling } from "./send-record";

/** On pages that ask for it, reports how high the modules of the first screens really are. */
export function reportModuleHeights() {
  const wanted = String(page.$mosaiko?.customConfig?.uploadModuleHeight) === "true";
  if (!wanted || !page.Faultline2?.push || randomInt(0, 99) > reportSampling()) return;
  const os = /iphone|ipad|ipod/i.test(navigator.userAgent) ? "iOS" : "android";
  const enough = 1.8 * (document.documentElement.getBoundingClientRect().height || 667);
  const measured = new Set<Element>();
  let sum = 0;

  const containers = () => document.querySelectorAll("#recyclerview div.mui-mosaiko-module");
  function measure(container: Element) {
    measured.add(container);
    const height = heightOf(container);
    if (height < 5 || !container.id || container.id.indexOf("floorTitle") > 0) return;
    sum += height;
    try {
      page.Faultline2?.push?.({
        msg: `uuid=[${container.id}]&height=[${height}]&os=[${os}]`,
        type: "__jumbrel_modheight__",
        c1: "arkact",
        sampling: 1,
      });
    } catch {
      // a page without its heights reported is as good
    }
  }

  const first = containers();
  setTimeout(() => {
    first.forEach(measure);
    setTimeout(() => {
      for (const container of Array.from(containers())) {
        if (sum >= enough) break;
        if (!measured.has(container)) measure(container);
      }
    }, 1500);
  }, 300);
}

/** In the page's design units where it says how large they are, to the nearest ten. */
function heightOf(container: Element) {
  const pixels = Math.floor(container.clientHeight || container.getBoundingClientRect().height);
  return Math.round(pixels / (2 * (page.__global_rem_unit__ || 0.5)) / 10) * 10;
}
