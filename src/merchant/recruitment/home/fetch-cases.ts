import { createUniversalReporter, webBuild } from "../../../errorreport/api";
import { callGateway, sendOverClient, type Wrapper } from "../../../service/api";
// For the gateway client that it brings. Component pages have fetched their data through it already.
import "../../../service/wrappers/component-gateway";
import { caseImageHosts } from "../../../shared/settings/merchant";
import { valueAt } from "../../../shared/values/objects";
import { readEntries, type Texts } from "../../module-data";
import { pageQuery } from "../site";

export type SuccessCase = Texts<"id" | "title" | "shortContent" | "mainPhoto">;

const caseCount = 6;

/** The wrapper reports a failure. */
export function fetchCases(onCases: (cases: SuccessCase[]) => void) {
  const { report } = createUniversalReporter(webBuild);
  const wrapper: Wrapper = { send: sendOverClient, report, reportsTiming: true, inMiniProgram: false };
  const data = { lang: pageQuery().lang || "zh", size: caseCount };
  callGateway(
    wrapper,
    { api: "gatx.lmg.seller.core.portal.first.list", v: "1.0", ecode: 1, data },
    (response) =>
      onCases(readEntries(valueAt(response, "data", "data"), "id", "title", "shortContent", "mainPhoto")),
    () => {},
  );
}

/** Editors upload photos in the operations console, whose host visitors can't reach. */
export function casePhotoUrl(mainPhoto: string) {
  const publicUrl = mainPhoto.replace(caseImageHosts.console, caseImageHosts.portal).replace("pre-", "");
  return `${publicUrl}?process=image/resize,h_190,m_lfit`;
}
