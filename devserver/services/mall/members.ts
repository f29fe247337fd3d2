/*
 * Answers the mall's requests about its members: login state, points and messages, the member
 * centre, and the addresses that lead to the sign-in. The handlers get the nick from the session
 * and look it up in the Members map kept in the marketplace's state. That map is shared, so
 * opening the messages in the member centre changes what the member information reports
 * afterwards.
 */
import { createHash } from "node:crypto";
import {
  loginPassHosts,
  loginStatusHost,
  mallHomeHosts,
  mallLoginHosts,
  mallRegisterHost,
  marketplaceHomeHosts,
  memberCentreHosts,
  memberClubHost,
  memberInfoHosts,
  paymentLoginHosts,
  pharmacyLoginHost,
} from "../../../src/shared/settings/mall.ts";
import { marketplaceDomain } from "../../../src/shared/settings/sites.ts";
import {
  escapeHtml,
  file,
  html,
  jsonp,
  type Marketplace,
  type Route,
  redirect,
  type ServiceRequest,
  script,
  siteOf,
} from "../../server/api.ts";
import { copySession, nickOf } from "../account/sessions.ts";
import { toSignIn } from "../account/to-sign-in.ts";

export interface Member {
  points: number;
  unreadMessages: number;
  /** The member level: 8, 10 or 20. */
  tag: number;
  isSeller: boolean;
}

/** The mall's members by nick. Whoever signs in is one. */
export class Members extends Map<string, Member> {
  /**
   * Creates and stores the member on the first request for a nick. The caller gets the stored
   * object itself, so a change to it, such as clearing the unread messages, lasts.
   */
  of(nick: string) {
    const member = this.get(nick) ?? { points: 12_345, unreadMessages: 3, tag: 10, isSeller: false };
    this.set(nick, member);
    return member;
  }
}

const statusPath = "/login_api.do";
const messagesPath = "/message/lumeriaer";

export const memberRoutes: Route[] = [
  { host: loginStatusHost, path: statusPath, handle: loginStatus },
  { host: marketplaceHomeHosts, path: "/go/app/lumeria/login-api.php", handle: marketplaceLoginStatus },
  { host: memberInfoHosts, path: "/member/query_member_top.do", handle: memberInfo },
  { host: memberCentreHosts, path: "/*", handle: memberCentre },
  {
    host: loginPassHosts,
    path: "/pass.htm",
    // Without a nick the spread adds nothing and the collector's answer stands as it is. With one,
    // the session's headers replace any headers of that answer.
    handle: (request, marketplace) => ({
      ...marketplace.records.collect(request),
      ...(nickOf(request, marketplace) && { headers: copySession(request, marketplace) }),
    }),
  },
  {
    host: paymentLoginHosts,
    path: "/user/logout.htm",
    handle: (request, { records }) => records.collect(request),
  },
  // Here any name gets in, so registering and the other sites' sign-ins are the one sign-in.
  { host: [mallRegisterHost, pharmacyLoginHost], path: "/", handle: toLogin },
  { host: memberClubHost, path: "/wow/member-club/act/login", handle: toLogin },
];

function toLogin({ url }: ServiceRequest, marketplace: Marketplace) {
  // The query is kept, so that whatever the page passed along still reaches the sign-in.
  return redirect(marketplace.urlOf(mallLoginHosts[0], `/${url.search}`));
}

function loginStatus(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  // Signed-out visitors get an empty object, so that scripts can read properties of
  // window.userCookie without an error.
  if (!nick) return script("window.userCookie={};");
  const { tag, isSeller } = marketplace.state(Members).of(nick);
  // The identifiers are cut from a hash of the nick, so they stay the same for a nick without
  // being stored. Of the 64 hex digits, the first 8 become a decimal number, the next 32 and the
  // 13 after those are used as text.
  const digest = createHash("sha256").update(nick).digest("hex");
  const escapedNick = escape(nick).replaceAll("%u", "\\u");
  const userCookie = {
    _nk_: escapedNick,
    tracknick: escapedNick,
    _l_g_: "Ug==",
    unb: `${Number.parseInt(digest.slice(0, 8), 16)}`,
    t: digest.slice(8, 40),
    _vndq_token_: digest.slice(40, 53),
    uc1: `tag=${tag}&lmrb=${isSeller ? 1 : ""}`,
  };
  return script(`window.userCookie=${JSON.stringify(userCookie)};`);
}

/** Browsers keep the marketplace's cookies from the mall's pages; the mall's own host gets the same session. */
function marketplaceLoginStatus(request: ServiceRequest, marketplace: Marketplace) {
  const { headers, url } = request;
  // A missing or malformed referrer gives an empty site, which counts as a page outside the
  // marketplace.
  const pageSite = URL.canParse(headers.referer ?? "") ? siteOf(new URL(headers.referer ?? "").host) : "";
  if (pageSite === marketplaceDomain || nickOf(request, marketplace))
    return loginStatus(request, marketplace);
  // Without its scheme the address takes over that of the request, so a page on HTTPS isn't sent
  // to HTTP.
  return redirect(marketplace.urlOf(loginStatusHost, statusPath + url.search).replace("http:", ""));
}

/**
 * Signed-out visitors get -99 for both numbers. As ?? replaces only null and undefined, a member
 * with no unread messages still gets 0, and then the fields of the last message are empty.
 */
function memberInfo(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  const member = nick ? marketplace.state(Members).of(nick) : undefined;
  const hasMessage = !!member?.unreadMessages;
  return jsonp(request.query.callback, {
    availablePoints: member?.points ?? -99,
    newMessage: member?.unreadMessages ?? -99,
    lastMessage: hasMessage ? "你的年货优惠券已到账" : "",
    lastMessageType: hasMessage ? 2 : 0,
    lastMessageUrl: hasMessage ? `//${memberCentreHosts[0]}${messagesPath}?latest=1` : "",
  });
}

/** One page for all of the member centre. Opening it at the messages marks them as read. */
async function memberCentre(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  if (!nick) return toSignIn(request, marketplace);
  const member = marketplace.state(Members).of(nick);
  const content = `<p>Hi，${escapeHtml(nick)}</p>
<ul><li><b>${member.points}</b>积分</li><li><b>${member.unreadMessages}</b>新消息</li></ul>
<a href="//${mallHomeHosts[0]}/">返回首页</a>`;
  // The count is cleared after the content was built: the visit that reads three messages still
  // shows 3, and the next one shows 0.
  if (request.url.pathname === messagesPath) member.unreadMessages = 0;
  const { body } = await file("./member-centre.html", import.meta.url);
  // As a function's result the content is inserted literally; in a plain replacement string, a
  // nick with $& in it would be expanded.
  return html(String(body).replace("<!-- member -->", () => content));
}
