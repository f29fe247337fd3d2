import { cookieText, readCookie, writeCookie } from "../../shared/cookies";
import { tokenJumpDomains } from "../../shared/settings/app-wake";
import { jumpHost } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";

const skipCookie = "_cbmq_skip_vndqpass_";

/** Safari withholds the marketplace's cookies from the mall's pages. One trip to the jump service fetches them. */
export function jumpForToken() {
  const domain = tokenJumpDomains.find((domain) => location.hostname.endsWith(`.${domain}`));
  if (!domain || ["_vndq_token_", skipCookie].some((name) => cookieText().includes(name))) return;
  writeCookie(skipCookie, "true", { domain });
  // Without the cookie, the visitor would be sent round for ever.
  if (!readCookie(skipCookie)) return;
  location.replace(`${secureScheme}//${jumpHost}/jump?target=${encodeURIComponent(location.href)}`);
}
