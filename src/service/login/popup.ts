import { marketplaceDomain } from "../../shared/settings/sites";
import { portSuffix } from "../../shared/settings/url-parts";
import { titleBarOverlay } from "../gateway/overlay/title-bar-overlay";
import { siteHost } from "./site";
import type { SignInLibrary, Told } from "./types";

/** Shows the sign-in page over this one. It ends on a page that tells this one what came of it. */
export function signInByPopup(
  { config, generateUrl }: Pick<SignInLibrary, "config" | "generateUrl">,
  title: string,
  tell: Told,
) {
  const { subDomain } = config;
  const endOrigin = `${location.protocol}//${siteHost("h5", subDomain, marketplaceDomain)}`;
  const folder = subDomain === "waptest" ? "src" : "other";
  const here = encodeURIComponent(`${location.protocol}//${location.hostname}${portSuffix}`);
  const popup = titleBarOverlay(
    title,
    generateUrl("login", {
      ttid: "h5@iframe",
      redirectURL: `${endOrigin}/${folder}/loginend.html?origin=${here}`,
    }),
  );
  const end = () => {
    removeEventListener("message", receive);
    popup.removeEventListener("close", close);
  };
  const close = () => {
    end();
    tell("CANCEL");
  };
  const receive = ({ origin, data }: MessageEvent) => {
    if (origin !== endOrigin || data?.type !== "child") return;
    // After a failure the visitor can try again.
    if (!String(data.content).includes("SUCCESS")) return tell("FAILURE");
    end();
    popup.hide();
    tell("SUCCESS");
  };
  addEventListener("message", receive);
  popup.addEventListener("close", close);
  popup.show();
}
