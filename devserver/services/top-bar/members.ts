/*
 * Answers what the top bar asks about its visitor: privileges, unread messages, avatar and counts.
 * Apart from the avatar, the handlers find the nick through the request's session, and they answer
 * in JSONP. Points, messages and cart counts come from the marketplace's shared state, so they
 * follow what the visitor does in the mall and the cart. The avatar depends on the query alone.
 */
import { avatarHost, counterHosts } from "../../../src/shared/settings/top-bar.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { box, circle, oval, svg } from "../../fixtures/images/shapes.ts";
import { jsonp, type Marketplace, type Route, type ServiceRequest, text } from "../../server/api.ts";
import { nickOf } from "../account/sessions.ts";
import { Carts } from "../cart/carts.ts";
import { Members } from "../mall/members.ts";
import { hostsOf } from "./hosts.ts";

/**
 * Pairs of an image's name among the goods pictures and the privilege's title, in the order in
 * which the card lists them.
 */
const privileges = Object.entries({
  cake: "生日礼包",
  milk: "极速退款",
  orange: "阶梯运费券",
  honey: "积分加倍",
  "green-tea": "专属客服",
  cherry: "新品尝鲜",
});

const messages = ["你的年货优惠券已到账", "你关注的店铺上新了", "周五产地集市今晚开抢"];

export const memberRoutes: Route[] = [
  { host: hostsOf("membership"), path: "/ajax/getUserPrivilegeCard.do", handle: privilegeCard },
  { host: hostsOf("account"), path: "/messages.do", handle: unreadMessages },
  { host: avatarHost, path: "/avatar/getAvatar.do", handle: avatar },
  { host: Object.values(counterHosts), path: "/counter6", handle: counter },
  {
    host: hostsOf("stroll"),
    path: "/street/ajax/dynamic.json",
    // The count is a string, also when it is zero for a visitor who isn't signed in.
    handle: (request, marketplace) =>
      jsonp(request.query.callback, { data: { count: nickOf(request, marketplace) ? "5" : "0" } }),
  },
];

function memberOf(request: ServiceRequest, marketplace: Marketplace) {
  const nick = nickOf(request, marketplace);
  return nick ? marketplace.state(Members).of(nick) : undefined;
}

function privilegeCard(request: ServiceRequest, marketplace: Marketplace) {
  const { callback, from } = request.query;
  const member = memberOf(request, marketplace);
  // A signed-out visitor and an unexpected `from` get the same answer, with status false and no
  // data, so the callback still runs.
  if (!member || from !== "diaoding") return jsonp(callback, { code: 0, status: false, data: {} });
  const data = {
    isLogin: true,
    // A level for each further digit of the points.
    userLevel: `${member.points}`.length - 1,
    prestiv: member.tag >= 20,
    privilegeSize: privileges.length,
    privileges: privileges.map(([image, privilegeName]) => ({
      privilegeName,
      privilegeUrl: `//${request.url.host}/privilege/privilege_detail.htm`,
      privilegeImage: imageUrl("goods", image),
      occurDays: 12,
    })),
  };
  return jsonp(callback, { code: 1, status: true, data });
}

/** For the fake message centre. With `read`, they are read from then on, also in the mall. */
function unreadMessages(request: ServiceRequest, marketplace: Marketplace) {
  const member = memberOf(request, marketplace);
  // The count is cleared before the list is built, so the answer to this very call is already
  // empty.
  if (member && request.query.read) member.unreadMessages = 0;
  // The stored number decides the length and the texts repeat in turn: with five unread, they are
  // the first, second, third, first and second.
  const unread = Array.from(
    { length: member?.unreadMessages ?? 0 },
    (_, at) => messages[at % messages.length],
  );
  return jsonp(request.query.callback, unread);
}

/** The nick comes in GBK, and chooses the colour. */
function avatar({ url, query }: ServiceRequest) {
  // `unescape` turns each `%XX` into one character, and latin1 turns that back into one byte.
  // `decodeURIComponent` expects UTF-8 and would throw on most GBK names.
  const bytes = Buffer.from(unescape(/userNick=([^&]*)/.exec(url.search)?.[1] ?? ""), "latin1");
  if (!bytes.length || query.type !== "sns") return text("Whose avatar?", { status: 400 });
  // The sum of the bytes picks the hue, so a nick keeps its colour: `%C4%E3` is 196 + 227 = 423,
  // which gives 63. `reduce` has no starting value and would throw on no bytes, hence the check
  // above.
  const hue = bytes.reduce((sum, byte) => sum + byte) % 360;
  const figure = `hsl(${hue} 55% 55%)`;
  const parts = [
    box(0, 0, 80, 80, 0, `hsl(${hue} 70% 90%)`),
    circle(40, 32, 14, figure),
    oval(40, 78, 28, 27, figure),
  ];
  return text(svg(80, 80, ...parts), { type: "svg" });
}

function counter(request: ServiceRequest, marketplace: Marketplace) {
  const { keys = "", callback } = request.query;
  const count = marketplace.state(Carts).count(nickOf(request, marketplace));
  // The answer repeats the requested key as its property, so a count of 3 comes back as
  // `{"TCART_234_ab_q":3}`. Other keys get an empty object.
  return jsonp(callback, /^TCART_234_\w+_q$/.test(keys) ? { [keys]: count } : {});
}
