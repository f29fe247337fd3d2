import { attempt } from "../../../shared/guarded";
import { asRecord } from "../../../shared/values/objects";
import { messageOf } from "../../shared/tube-error";

export const crossBorderPageDataApi = "gatx.lmg.jumbrel.api.pagerecommendservice";

const reports = {
  request: { msg: "PAGE_DATA_ERROR_GET_BOTTOM", defaultReason: "FIRST_SCREEN_BOTTOM" },
  fallback: { msg: "PAGE_DATA_ERROR_NO_BOTTOM", defaultReason: "FIRST_SCREEN_FAILED_NO_BOTTOM" },
};

/** Tells the page's monitor that the request for a screen has failed, or its fallback too. */
export function reportToMonitor(stage: keyof typeof reports, error: unknown, pageUrl: string) {
  const { msg, defaultReason } = reports[stage];
  attempt(
    () =>
      window.__obsly?.reportApi({
        url: crossBorderPageDataApi,
        method: "GET",
        queryString: "",
        body: JSON.stringify(asRecord(error).ret || messageOf(error) || defaultReason),
        status: "200",
        spent: 0,
        msg,
        c1: pageUrl,
        c2: msg,
      }),
    (failure) => console.error("vigilo logger error: ", failure),
  );
}
