/*
 * Shows a linked picture in the bar's seasonal slot when the content service offers one for this
 * page. The work is handed to `publishStarted`, which runs it at once; it then waits for the
 * framework, measures the bar and sends the request. The answer goes to `show`, which makes the
 * slot visible only after its checks have passed.
 */
import { pageFramework } from "../../../platform/tessel/page-framework";
import { attempt } from "../../../shared/guarded";
import { element, fill } from "../../../shared/markup";
import { asRecord, asString } from "../../../shared/values/objects";
import type { TopBar } from "../kernel";
import { block, link } from "../menus/elements";
import { util } from "../util/index";
import { contentUrl } from "../util/urls";
import { publishStarted } from "./self-starting";

/** A narrower bar has no room for it. */
const minBarWidthPx = 1190;

export function startSeasonalSlot(bar: TopBar) {
  publishStarted(bar, "fn-weekend", () =>
    pageFramework().ready(() => {
      const barBody = util.$("J_SiteNavBd");
      // Only a bar measured as too narrow stops the request; a missing body does not.
      if (barBody && barBody.offsetWidth < minBarWidthPx) return;
      util.jsonp(contentUrl("/go/rgn/global/weekend.php"), show);
    }),
  );
}

/** `patterns` are regular expressions, separated by commas. None means every page. */
function isListed(patterns: string) {
  // Patterns are tested without the query, so they cannot match on its parameters.
  const url = location.href.replace(/\?.*/, "");
  // The commas are split first, so a pattern cannot hold one itself: `a{1,2}` would become two
  // patterns.
  return !patterns || patterns.split(",").some((pattern) => attempt(() => new RegExp(pattern).test(url)));
}

function show(response: unknown) {
  const { status, list, data } = asRecord(response);
  const slot = util.$("J_Weekend");
  if (!slot || !status || !isListed(asString(list))) return;
  const { img1, img2, href } = asRecord(data);
  const picture = element("img", { id: "J_WeekendImg", src: asString(img1), alt: "限时活动" });
  fill(slot, block("menu-hd", link(href, { "data-spm": "d3" }, picture)));
  slot.style.display = "block";
  slot.addEventListener("mouseover", () => picture.setAttribute("src", asString(img2)));
  slot.addEventListener("mouseout", () => picture.setAttribute("src", asString(img1)));
}
