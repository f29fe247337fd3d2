/*
 * Declares the account routes and the one gateway API that tells who is signed in. Every way in or
 * out first gets cookie headers from startSession or endSession. For the forms and logout URLs,
 * leadBack then sends these along with a redirect by way of the sister sites, or with a plain text
 * if the address isn't an own site. The app's sheet gets them with empty JSON instead, as it stays
 * on its page.
 */
import { mallSignInHost, signInHost, smallSignInHost } from "../../../src/shared/settings/account.ts";
import { marketplaceLoginHosts } from "../../../src/shared/settings/mall.ts";
import { marketplaceTestDomain } from "../../../src/shared/settings/sites.ts";
import {
  file,
  formOf,
  json,
  jsonOf,
  type Marketplace,
  redirect,
  type Service,
  type ServiceRequest,
  siteOf,
  text,
} from "../../server/api.ts";
import { endSession, requireNick, type SessionHeaders, sessionIdIn, startSession } from "./sessions.ts";
import { handOverRoute, sites, viaSisterSites } from "./sister-sites.ts";

// Pages compose these hosts from their site and their environment: production, staging or test.
const loginHosts = ["login.m.*", "login.wapa.*", "login.waptest.*"];
/**
 * The trailing "*" stands for the rest of the name, so h5.m.vendaro.com fits the first pattern.
 */
const endPageHosts = ["h5.m.*", "h5.wapa.*", "h5.waptest.*"];
const endPagePaths = [
  "/other/loginend.html",
  "/other/logoutend.html",
  "/src/loginend.html",
  "/src/logoutend.html",
];

/**
 * Compared as whole strings with what siteOf returns, which is the last two labels of a host; an
 * entry with more labels would never match.
 */
const ownSites = [...sites, marketplaceTestDomain];

/**
 * Returns a handler, so the file is read at each request and an edited page shows without a
 * restart.
 */
const page = (name: string) => () => file(`./${name}.html`, import.meta.url);

/** Signs visitors in and out, and leads them back to where they came from. */
export const service: Service = {
  routes: [
    { host: loginHosts, path: "/login.htm", method: "GET", handle: page("login") },
    { host: loginHosts, path: "/login.htm", method: "POST", handle: signIn },
    { host: loginHosts, path: "/logout.htm", handle: signOut },
    ...endPagePaths.map((path) => ({ host: endPageHosts, path, handle: page("end") })),

    handOverRoute,

    // The small form that other pages show in a frame.
    { host: smallSignInHost, path: "/littleLogin/littleLogin.htm", handle: page("small-login") },
    { host: smallSignInHost, path: "/littleLogin/sign-in", method: "POST", handle: signIn },

    // URLs that older pages still use.
    { host: [signInHost, mallSignInHost], path: "/", handle: redirectToLogin },
    { host: [signInHost, mallSignInHost], path: "/member/login.jhtml", handle: redirectToLogin },
    { host: marketplaceLoginHosts, path: "/member/logout.jhtml", handle: signOut },

    // For the app's own sign-in sheet, in bridge-calls.ts.
    { host: "*", path: "/-/container/sign-in", method: "POST", handle: setAppSession },
  ],

  gatewayApis: [
    {
      name: "gatx.user.getUserSimple",
      // After sign-out this call fails with FAIL_SYS_SESSION_EXPIRED, which service.test.ts
      // checks.
      handle: (request, marketplace) => ({ nick: requireNick(request, marketplace) }),
    },
  ],
};

/** Any name gets in, with any password. */
function signIn(request: ServiceRequest, marketplace: Marketplace) {
  const { nick = "", password } = formOf(request);
  // A nick of spaces alone is refused like a missing one, and " a " signs in as "a".
  if (nick.trim() && password)
    return leadBack(request, marketplace, startSession(request, marketplace, nick.trim()));
  const { search } = request.url;
  // Without path or host the location stays on the posted URL, with its redirectURL kept:
  // "?redirectURL=x" becomes "?redirectURL=x&refused=1", and no query becomes "?refused=1".
  return redirect(`${search}${search ? "&" : "?"}refused=1`);
}

function signOut(request: ServiceRequest, marketplace: Marketplace) {
  return leadBack(request, marketplace, endSession(request, marketplace));
}

/** Redirects only to the group's own sites. */
function leadBack(request: ServiceRequest, marketplace: Marketplace, headers: SessionHeaders) {
  const { redirectURL = "" } = request.query;
  const target = URL.canParse(redirectURL) ? new URL(redirectURL) : undefined;
  const isOwn = target && /^https?:$/.test(target.protocol) && ownSites.includes(siteOf(target.host));
  // The headers go along here as well: the session starts or ends even when there is nowhere to go
  // back to.
  if (!isOwn) return text("好了。", { headers });
  return redirect(viaSisterSites(request, marketplace, sessionIdIn(headers), target.href), headers);
}

function redirectToLogin({ url }: ServiceRequest, marketplace: Marketplace) {
  // The site is kept and the query passed on, so a redirectURL survives: a host under vendaro.com
  // leads to login.m.vendaro.com/login.htm.
  const loginUrl = marketplace.urlOf(`login.m.${siteOf(url.host)}`, `/login.htm${url.search}`);
  // Takes over the scheme of the request; a URL that already starts with "https:" doesn't contain
  // "http:" and stays as it is.
  return redirect(loginUrl.replace("http:", url.protocol));
}

/** Without a nick, signs out. */
function setAppSession(request: ServiceRequest, marketplace: Marketplace) {
  // jsonOf gives an empty object for a body that is no JSON, so that signs out too, as does a nick
  // that is not a string.
  const { nick } = jsonOf(request);
  const headers =
    typeof nick === "string" ? startSession(request, marketplace, nick) : endSession(request, marketplace);
  return json({}, { headers });
}
