import type { LoginCallback, LoginLibrary } from "../../platform/contracts/login";
import { marketplaceDomain } from "../../shared/settings/sites";
import { portSuffix } from "../../shared/settings/url-parts";
import { asRecord } from "../../shared/values/objects";
import { titleBarOverlay } from "../gateway/overlay/title-bar-overlay";
import { siteHost } from "./site";

/** Shows the sign-in page over this one. It ends on a page that posts the outcome back. */
export function signInByPopup(
  { config, generateUrl }: Pick<LoginLibrary, "config" | "generateUrl">,
  title: string,
  callback: LoginCallback,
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
  const stopListening = () => {
    removeEventListener("message", onMessage);
    popup.removeEventListener("close", onClose);
  };
  const onClose = () => {
    stopListening();
    callback("CANCEL");
  };
  const onMessage = ({ origin, data }: MessageEvent<unknown>) => {
    const { type, content } = asRecord(data);
    if (origin !== endOrigin || type !== "child") return;
    // After a failure the visitor can try again.
    if (!String(content).includes("SUCCESS")) return callback("FAILURE");
    stopListening();
    popup.hide();
    callback("SUCCESS");
  };
  addEventListener("message", onMessage);
  popup.addEventListener("close", onClose);
  popup.show();
}
