/*
 * Passes the time of the first screen on to the app whose code is `QZOV`, and does nothing
 * elsewhere.
 */
import { appToken } from "../../../shared/apps/app-token";
import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { callContainer } from "./bridge";

/** The cash-back app keeps a log of first screens itself. */
export function reportToCashBackApp({ timestamp, cost }: { timestamp: number | null; cost: number | null }) {
  // A cost of null or 0 also stops the report, though the cost isn't sent.
  if (!timestamp || !cost || appToken()?.name !== "QZOV") return;
  callContainer("CashoraLog", "print_monitor_pageload", {
    url: withoutSecrets(location.href),
    firstScreenPaint: timestamp,
  });
}
