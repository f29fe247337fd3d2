import type { LoginLibrary, LoginOutcome } from "../../platform/contracts/login";
import { marketplaceDomain } from "../../shared/settings/sites";
import { portSuffix } from "../../shared/settings/url-parts";
import { asRecord } from "../../shared/values/objects";
import { titleBarOverlay } from "../gateway/overlay/title-bar-overlay";
import type { ReportOutcome } from "./shared-sign-in";
import { siteHost } from "./site";

/**
 * Shows the sign-in page over this one. It ends on a page that posts the outcome back. `redirect` is the fallback
 * for browsers that keep cookies from frames of other sites: there no sign-in in a frame ever succeeds.
 */
export function signInByPopup(
  { config, generateUrl }: Pick<LoginLibrary, "config" | "generateUrl">,
  title: string,
  report: ReportOutcome,
  redirect: () => void,
) {
  const { subDomain } = config;
  const endOrigin = `${location.protocol}//${siteHost("h5", subDomain, marketplaceDomain)}`;
  const folder = subDomain === "waptest" ? "src" : "other";
  const ownOrigin = encodeURIComponent(`${location.protocol}//${location.hostname}${portSuffix}`);
  const popup = titleBarOverlay(
    title,
    generateUrl("login", {
      ttid: "h5@iframe",
      redirectURL: `${endOrigin}/${folder}/loginend.html?origin=${ownOrigin}`,
    }),
  );
  const finish = (outcome: LoginOutcome) => {
    removeEventListener("message", onMessage);
    popup.removeEventListener("close", cancel);
    popup.hide();
    report(outcome);
  };
  const cancel = () => finish("CANCEL");
  const onMessage = ({ origin, data }: MessageEvent<unknown>) => {
    const { type, content } = asRecord(data);
    if (origin !== endOrigin || type !== "child") return;
    if (String(content).includes("SUCCESS")) return finish("SUCCESS");
    report("FAILURE", true);
    if (`.${location.hostname}`.endsWith(`.${marketplaceDomain}`)) return;
    // Who comes back to this page doesn't find the popup as it ended.
    addEventListener("pagehide", cancel, { once: true });
    redirect();
  };
  addEventListener("message", onMessage);
  popup.addEventListener("close", cancel);
  popup.show();
}
