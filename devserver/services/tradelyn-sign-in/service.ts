/*
 * Signs visitors in with one tap, against two fake identity providers. A provider's script gets a
 * ticket from its `/issue` route, and `signIn` redeems it: a member gets a session, anyone else a
 * link to the registration page with a new ticket. `register` trades that one for an `st` ticket,
 * which `validateTicket` finally turns into a session. `Tickets` and `Members`, kept in the
 * marketplace's state, carry the visitor's name from step to step.
 */
import { fromLocalHost } from "../../../build/local-hosts.ts";
import {
  adPixelHost,
  b2bDomain,
  b2bLoginHost,
  facebookAppId,
  facebookKitHost,
  googleClientId,
  googleIdentityHost,
  oneTapSignInHost,
} from "../../../src/shared/settings/b2b.ts";
import { asRecord } from "../../../src/shared/values/objects.ts";
import { parseJson } from "../../../src/shared/values/parse-json.ts";
import {
  corsHeaders,
  file,
  formOf,
  json,
  type Marketplace,
  type Route,
  type Service,
  type ServiceRequest,
  script,
  siteOf,
} from "../../server/api.ts";
import { newToken, startMemberSession } from "../tradelyn/visitor.ts";

type TicketKind = "google_one_tap" | "facebook_one_tap" | "registration" | "st";

/** What the providers and the login host have handed out. Each is good once, for one purpose. */
class Tickets extends Map<string, { kind: TicketKind; name: string }> {
  issue(kind: TicketKind, name: string) {
    const ticket = newToken("secret");
    this.set(ticket, { kind, name });
    return ticket;
  }

  /** The name of the one it was issued to. */
  redeem(kind: string | undefined, ticket = "") {
    const issued = this.get(ticket);
    // Deleted before the kind is compared, so a ticket shown for the wrong purpose is used up too.
    this.delete(ticket);
    return issued?.kind === kind ? issued?.name : undefined;
  }
}

/**
 * Starts with Ada, so her first sign-in succeeds, while Nour gets `need_reg_and_bind` until
 * `register` has added the name.
 */
class Members extends Set<string> {
  constructor() {
    super(["Ada Okafor"]);
  }
}

const serve = (name: string) => () => file(`./${name}`, import.meta.url);

/** The business site's one-tap sign-in, and fakes of the two identity providers. */
export const service: Service = {
  routes: [
    { host: oneTapSignInHost, path: "/one_tap_oauth_sign.do", handle: signIn },
    { host: b2bLoginHost, path: "/register.htm", method: "GET", handle: serve("register.html") },
    { host: b2bLoginHost, path: "/register.htm", method: "POST", handle: register },
    { host: b2bLoginHost, path: "/validateSTGroup.htm", handle: validateTicket },

    { host: googleIdentityHost, path: "/gsi/client", handle: serve("google-client.js") },
    issueRoute(googleIdentityHost, googleClientId, "google_one_tap"),
    { host: facebookKitHost, path: "/en_US/sdk.js", handle: serve("facebook-kit.js") },
    issueRoute(adPixelHost, facebookAppId, "facebook_one_tap"),
  ],
};

function issueRoute(host: string, clientId: string, kind: TicketKind): Route {
  return {
    host,
    path: "/issue",
    handle(request, marketplace) {
      const { client = "", name = "" } = request.query;
      // Google's ids end like a host name, so `npm start` has made this one local.
      const token = fromLocalHost(client) === clientId && marketplace.state(Tickets).issue(kind, name);
      return json({ token }, { status: token ? 200 : 401, headers: corsHeaders(request) });
    },
  };
}

function signIn(request: ServiceRequest, marketplace: Marketplace) {
  if (siteOf(request.headers.origin ?? "") !== b2bDomain) return json({}, { status: 403 });
  // The outcome is a JSON string inside the JSON answer, so the caller has to parse twice.
  const respond = (outcome: object, headers?: object) =>
    json({ result: JSON.stringify(outcome) }, { headers: { ...corsHeaders(request), ...headers } });

  const { type, code, state = "" } = request.query;
  // The state is base64 of a JSON object. For Facebook it must repeat the token that is also sent
  // as `code`; for Google the app name is enough.
  const { appName, token } = asRecord(parseJson(Buffer.from(state, "base64").toString()));
  const isValidState = appName === "trdq" && (type === "google_one_tap" || token === code);
  const tickets = marketplace.state(Tickets);
  // The state is checked first, so a request with a bad one leaves its ticket unused.
  const name = isValidState && tickets.redeem(type, code);
  if (!name) return respond({ result: "fail", desc: "invalid_code" });
  if (marketplace.state(Members).has(name)) {
    return respond({ result: "success" }, startMemberSession(request, marketplace, name));
  }
  const redirectUrl = `//${b2bLoginHost}/register.htm?ticket=${tickets.issue("registration", name)}`;
  return respond({ result: "fail", desc: "need_reg_and_bind", redirectUrl });
}

function register(request: ServiceRequest, marketplace: Marketplace) {
  const tickets = marketplace.state(Tickets);
  // A form without a company doesn't reach `redeem`, so the visitor can fill it in and send it
  // again with the same ticket.
  const name = formOf(request).company && tickets.redeem("registration", request.query.ticket);
  if (!name) return json({ action: "loginResult", resultCode: 400, st: "fail" });
  marketplace.state(Members).add(name);
  return json({ action: "loginResult", resultCode: 100, loginId: name, st: tickets.issue("st", name) });
}

function validateTicket(request: ServiceRequest, marketplace: Marketplace) {
  const { st, passport } = request.query;
  const name = marketplace.state(Tickets).redeem("st", st);
  // The ticket must belong to the name in `passport`. It is spent even if the names differ,
  // because `redeem` has already deleted it.
  if (!name || name !== passport) return script('xlogin_failed = { error_type: "invalid_st" };');
  const headers = startMemberSession(request, marketplace, name);
  return script(`xman_success = { xlogin_urls: ["//${b2bLoginHost}/"] };`, { headers });
}
