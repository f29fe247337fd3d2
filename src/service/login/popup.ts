import type { LoginLibrary, LoginOutcome } from "../../platform/contracts/login";
import { whenLeft } from "../../shared/departure";
import { marketplaceDomain } from "../../shared/settings/sites";
import { portSuffix } from "../../shared/settings/url-parts";
import { isWithinDomain } from "../../shared/urls/domains";
import { asRecord } from "../../shared/values/objects";
import { titleBarOverlay } from "../gateway/overlay/title-bar-overlay";
import { isLogin } from "./login-state";
import type { ReportOutcome } from "./shared-sign-in";
import { siteHost } from "./site";

const maxCheckMs = 3000;

/**
 * Shows the sign-in page over this one. It ends on a page that posts the outcome back. In browsers that keep cookies
 * from frames of other sites, that page never sees a session. This site can have got one all the same; where it
 * hasn't, `redirect` leads to the sign-in page itself.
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
    if (isWithinDomain(location.hostname, marketplaceDomain)) return report("FAILURE", true);
    const timer = setTimeout(leave, maxCheckMs);
    isLogin((isSignedIn) => {
      clearTimeout(timer);
      if (isSignedIn) finish("SUCCESS");
      else leave();
    });
  };
  function leave() {
    report("FAILURE", true);
    // Who comes back to this page doesn't find the popup as it ended.
    whenLeft(cancel);
    redirect();
  }
  addEventListener("message", onMessage);
  popup.addEventListener("close", cancel);
  popup.show();
}
