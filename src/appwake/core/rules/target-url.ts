// Rules that rewrite the page which the app is to open.
import { readCookie } from "../../../shared/cookies";
import { adClickHost, adLandingHosts, mallMobileSearchHost } from "../../../shared/settings/app-wake";
import { asArray } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { parseSettings, reporting } from "../../common/errors";
import { baseOf, editQuery, parsePairs, type RawQuery } from "../../common/raw-query";
import { globalConfig } from "../../common/shared-values";
import type { Library } from "../library";

const chineseCharacter = /[\u4E00-\u9FA5\uFE30-\uFFA0]/;

/** Keeps an advertisement's click attributed once the visitor is in the app. */
export function rAdlume({ events, pageQuery }: Library) {
  function attribute(query: RawQuery) {
    const copy = (from: RawQuery, ...keys: string[]) => {
      for (const key of keys) if (from.get(key)) query.set(key, from.get(key));
    };
    if (pageQuery.get("e") && pageQuery.get("type")) copy(pageQuery, "e", "type", "tkFlag");

    const click = parsePairs(readCookie("tkmb") ?? "");
    copy(click, "tk_cps_gvlq");
    const hasNewerClick = query.get("e") && adLandingHosts.includes(location.host);
    if (!click.get("e") || hasNewerClick) return;
    copy(click, "e");
    query.set("type", "2");
    copy(click, "tkFlag");
  }

  events.on("determineTargetURL", (url) =>
    baseOf(url).includes(`//${adClickHost}`) ? url : editQuery(url, attribute),
  );
}

/** The app can't read search words that aren't encoded. */
export function rLumeriaSearch({ events }: Library) {
  events.on("determineTargetURL", (url) =>
    editQuery(url, (query) => {
      const words = query.get("q") ?? "";
      if (baseOf(url).includes(mallMobileSearchHost) && chineseCharacter.test(words)) {
        query.set("q", words.split("+").map(encodeText).join("+"));
      }
    }),
  );
}

/** Asks the app to request the target's data while it starts. */
export function rPrefetch(library: Library) {
  function isListed(url: string) {
    const { allowlist, starIds } = parseSettings(
      (library.request ?? library.config)?.extra?.prefetchAllowlist,
    );
    return (
      asArray(allowlist).some((pattern) => new RegExp(String(pattern)).test(url)) &&
      asArray(starIds).some((id) => String(id) === globalConfig().get().star_id)
    );
  }

  library.events.on("determineTargetURL", (url) =>
    reporting("prefetch_allowList_check", () => isListed(url))
      ? editQuery(url, (query) => {
          if (!query.has("preFetch")) query.set("preFetch", "1");
        })
      : url,
  );
}
