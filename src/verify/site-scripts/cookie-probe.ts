import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import {
  clearX5SecData,
  cookieLine,
  crossSiteAttributes,
  probeClearingDomains,
  probeCookieDomains,
} from "../cookie-domains";
import { errorMessage, sendLog } from "../log-beacon";

const cookieName = "xlly_s";
const lifetimeSeconds = 3 * 86_400;
const codes = { failure: 12, notWritten: 13 };

/** Marks the browser on the widest domain that takes a cookie: "1" for a cross-site one, "2" for a plain one. */
export function probeCookies() {
  const tried: string[] = [];
  function write(value: string, attributes = "") {
    for (const domain of probeCookieDomains(location.hostname)) {
      const line =
        cookieLine(`${cookieName}=${value}`, domain, lifetimeSeconds, lifetimeSeconds * 1000) + attributes;
      tried.push(line);
      document.cookie = line;
      if (readCookie(cookieName) === value) return;
    }
  }

  try {
    write("1", crossSiteAttributes);
    if (!readCookie(cookieName)) write("2");
    if (!readCookie(cookieName)) sendLog("spl", codes.notWritten, `nw${tried.join("__")}`);
    attempt(() => clearX5SecData(probeClearingDomains(location.hostname)));
  } catch (error) {
    sendLog("spl", codes.failure, errorMessage(error));
  }
}
