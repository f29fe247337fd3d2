/*
 * Turns a page's shell into the answer for one visitor. `pageRoute` works out language and member,
 * lets the view write the content, and fills the shell's placeholders with settings, header and
 * content. With the page go the cookies that later requests depend on: the ctoken, the chosen
 * language and bucket, and the mark of a visit from a social ad.
 */
import { inlineJson } from "../../../build/escape.ts";
import { documentHeaders } from "../../../server-render/api.ts";
import { recordLogHost } from "../../../src/shared/settings/analytics.ts";
import { html, type Marketplace, type Route, type ServiceRequest } from "../../server/api.ts";
import { showInApp } from "../apps/show-in-app.ts";
import { header, type View, type Visit } from "./views.ts";
import { ctokenOf, memberOf, newToken, siteCookie } from "./visitor.ts";

const socialAdCookie = "trfc_i=snscpm";

/**
 * The parameter counts on the first page, which also sets the cookie; the cookie counts on the
 * pages after it.
 */
const comesFromSocialAd = ({ query, cookies }: ServiceRequest) =>
  query.src === "snscpm" || "uns_unc_f" in cookies;

/** What the site's servers and its tracking library put on a page. */
function settingsScript(request: ServiceRequest) {
  const globals = {
    ruverov_pageid: newToken("page"),
    AFF_CPS_CLICKID: request.query.cps,
    showAddToDesktop: request.url.pathname === "/" ? "smart" : undefined,
  };
  const offerFacebook = `addEventListener("POPUP_MANAGER_READY", () => __oneTapLoginConfig.needThirdType.push("facebook"));`;
  return `<script>
Object.assign(window, ${inlineJson(globals)});
ruverov = { dotstat(id, { ext }) { new Image().src = "//${recordLogHost}/dotstat." + id + "?ext=" + encodeURIComponent(ext); } };
${comesFromSocialAd(request) ? offerFacebook : ""}
</script>`;
}

function cookiesToSet(request: ServiceRequest, marketplace: Marketplace) {
  const { query, cookies } = request;
  // A falsy value sets no cookie. That leaves an existing ctoken alone, which matters because push
  // registrations are stored under it.
  const values = {
    xman_us_t: !ctokenOf(request) && `ctoken=${newToken("ctoken")}`,
    sc_g_cfg_f: !cookies.sc_g_cfg_f && "sc_b_locale=en_US&sc_b_site=US&sc_b_currency=USD",
    intl_locale: query.lang,
    drainage_bucket: query.bucket,
    uns_unc_f: comesFromSocialAd(request) && socialAdCookie,
  };
  return Object.entries(values).flatMap(([name, value]) =>
    value ? siteCookie(request, marketplace, name, value) : [],
  );
}

/** Serves the shell of that name, filled for the visitor. */
export const pageRoute = (name: string, host: string, path: string, view: View): Route => ({
  host,
  path,
  async handle(request, marketplace) {
    const { content } = marketplace;
    // The parameter wins over the cookie, and `cookiesToSet` then saves it, so a language chosen
    // once lasts for the next pages.
    const lang = (request.query.lang ?? request.cookies.intl_locale) === "ar_SA" ? "ar" : "en";
    const visit: Visit = { request, lang, member: memberOf(request, marketplace) };
    const main = view(visit);
    const shell = (await content.pages()).find((page) => page.name === name);
    if (!shell || !main) return undefined;
    // The replacements are functions because in a replacement string `$` starts a pattern, and the
    // inserted markup contains prices in dollars.
    const document = (await content.renderPage(shell))
      .replace('<html lang="en">', (english) => (lang === "ar" ? '<html lang="ar" dir="rtl">' : english))
      .replace("<!-- settings -->", () => settingsScript(request))
      .replace("<!-- content -->", () => `${header(visit)}<main>${main}</main>`);
    return html(showInApp(request, document), {
      headers: { ...documentHeaders, "set-cookie": cookiesToSet(request, marketplace) },
    });
  },
});
