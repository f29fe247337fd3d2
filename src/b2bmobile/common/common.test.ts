/*
 * Feeds raw cookies, stored text, frame messages, URLs and user agents to the shared helpers, and
 * compares the results with literal values. The browser's own interfaces are replaced where
 * needed: the cookie getter, the storage getter, `fetch` and the clock. The request tests get
 * their page, fake network and stopped clock from `serve`, which has to run before the request;
 * the beacons it collects show what was reported, in order.
 */
import { describe, expect, test, vi } from "vitest";
import { visit } from "../page-for-tests";
import { cookieCore } from "./cookie-core";
import { mediaUrl } from "./media-url";
import { HttpError, siteRequest } from "./site-request";
import { getLocal, getSession, setLocal, setSession } from "./storage";
import { storeProxy2 } from "./store-proxy";
import { uaParser } from "./user-agent/ua-parser";
import { visitorInfo } from "./visitor-info";

describe("the visitor's cookies", () => {
  // `core` is excluded because the test calls the chosen member without arguments. An empty
  // `intl_locale` gives way to `x_locale`, and a second "=" cuts the token off: `ctoken=a=b` gives
  // "a". Of repeated `mid` or `cna` values the last readable one counts, so the broken `%E0%A4%A`
  // is passed over. The user's country is decoded and then escaped for HTML.
  test.each<[string, Exclude<keyof typeof visitorInfo, "core">, unknown]>([
    ["", "getIsNewUser", true],
    ["", "getLanguage", "en_US"],
    ["xman_us_f=x_user=US|a|b|gs|", "getIsNewUser", false],
    ["xman_us_f=x_user=US|a|b|gs|", "getServerDomain", "hz"],
    ["xman_us_f=x_user=%3CUS%3E", "getUser", { country: "&lt;US&gt;" }],
    ["xman_us_f=x_locale=de_DE; intl_locale=", "getLanguage", "de_DE"],
    ["xman_us_t=sign=yes&ctoken=a=b", "getIsLoggedIn", true],
    ["xman_us_t=sign=yes&ctoken=a=b", "getCToken", "a"],
    ['orvq_apache_track="mt=1|mid=a|mid=b"', "getUserId", "b"],
    ["orvq_apache_track=mid=a", "getUserId", "mid=a"],
    ["orvq_intl_firstIn", "getIsFirstIn", true],
    ["cna=first; cna=last; cna=%E0%A4%A", "getCna", "last"],
  ])("%s: %s", (cookie, getter, expected) => {
    visit();
    // The text is mocked because cookies set under one name would replace each other, and the last
    // row needs three called `cna`.
    vi.spyOn(document, "cookie", "get").mockReturnValue(cookie);
    expect(visitorInfo[getter]()).toEqual(expected);
  });

  test("a cookie is written encoded, with its attributes in order", () => {
    // The attributes are given as secure, path, expires, but come out in the fixed order expires,
    // path, secure.
    expect(cookieCore.set("a", "b c", { secure: true, path: "/", expires: new Date(0) })).toBe(
      "a=b%20c; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=/; secure",
    );
  });
});

test("local values are text and session values JSON, and refused storage throws nothing", () => {
  visit();
  setLocal("text", "landing");
  setLocal("flag", "false");
  // Written past `setSession`, this isn't valid JSON. Reading it gives false, whereas a key that
  // was never set gives undefined.
  sessionStorage.setItem("text", "landing");
  expect([getLocal("text"), getLocal("flag"), getSession("text"), getSession("none")]).toEqual([
    "landing",
    false,
    false,
    undefined,
  ]);
  // The getter itself throws, as in browsers that block storage, so even touching `sessionStorage`
  // has to be guarded. Both helpers then return false.
  vi.spyOn(window, "sessionStorage", "get").mockImplementation(() => {
    throw new Error("refused");
  });
  expect([setSession("a", 1), getSession("a")]).toEqual([false, false]);
});

test("the storage frame's replies are matched by id, and believed only from its origin", () => {
  visit({ body: '<iframe id="localstorage-proxy-ifr-vevezodedevav3"></iframe>' });
  // Behind the prefix and the key, `T_T` separates the request's id, the error and the value.
  const reply = (origin: string, text: string) =>
    window.dispatchEvent(new MessageEvent("message", { origin, data: `store-proxy${text}` }));
  const results: unknown[] = [];
  vi.stubGlobal("__StoreProxyReady3", true);
  storeProxy2.get("a", { filter: Number }, (...result) => results.push(result));
  storeProxy2.set("b", "text");
  storeProxy2.get("b", undefined, (...result) => results.push(result));
  storeProxy2.get("c", { filter: Number }, (...result) => results.push(result));
  // This origin begins with the right one and goes on, so comparing only the start would let 666
  // through as the answer to "a".
  reply("http://static.tradelyn.com.evil.example", "get-_-a-_-0T_TT_T666");
  // The id is 2 because "c" is the third `get`; the `set` in between doesn't count. With an error
  // the filter isn't run, or `Number` would turn the empty value into 0.
  reply("http://static.tradelyn.com", "get-_-c-_-2T_TfullT_T");
  // An empty error arrives as undefined, "7" passes through `Number`, and the surplus "8" is
  // dropped. Results stand in the order of the replies, and "b", which gets none, never calls
  // back.
  reply("http://static.tradelyn.com", "get-_-a-_-0T_TT_T7T_T8");
  expect(results).toEqual([
    ["full", undefined],
    [undefined, 7],
  ]);
  expect(() => storeProxy2.set("a", 1)).toThrow('value must be String in "storeProxy2.set"!');
});

describe("site requests", () => {
  function serve(status: number) {
    const beacons: string[] = [];
    // Each call makes a new `Response`, as a body can be read only once.
    const fetch = vi.fn<typeof window.fetch>(async () => new Response("{}", { status }));
    const ruverov: Window["ruverov"] = { dotstat: (_, { ext }) => beacons.push(ext) };
    visit({ cookies: { xman_us_t: "ctoken=secret" }, globals: { fetch, ruverov } });
    // The clock stands at 5, which makes the cache buster `_=5` and every reported duration 0.
    vi.useFakeTimers({ now: 5 });
    return { fetch, beacons };
  }

  test("get cache buster, token, the gateway's current host and its session header", async () => {
    const { fetch, beacons } = serve(200);
    vi.spyOn(navigator, "userAgent", "get").mockReturnValue("MarvestaSession");
    await siteRequest.post("https://gateway.tradelyn.com/a", { body: { b: 1 } });
    const [url, settings] = fetch.mock.calls[0]!;
    expect(url).toBe("https://api.tradelyn.com/a?1=1&_=5&ctoken=secret");
    expect(settings).toMatchObject({ method: "post", body: '{"b":1}', credentials: "same-origin" });
    // `Headers` compares names without regard to case, so the spelling used by the request doesn't
    // matter.
    expect(new Headers(settings?.headers).get("marvestaSession")).toBe("true");
    expect(beacons).toEqual([
      "name=api.tradelyn.com/a|type=send|time=0",
      "name=api.tradelyn.com/a|type=success|time=0",
    ]);
  });

  test("fail on a bad status, and report it without tokens", async () => {
    const { beacons } = serve(404);
    // `fetch` resolves on a 404 too, so the rejection has to come from `siteRequest`.
    await expect(siteRequest.get("/a?endPoint=secret&b=1")).rejects.toBeInstanceOf(HttpError);
    // The first beacon reports the sending, the second the outcome. `endPoint=secret` is missing
    // from both its name and its URL.
    expect(beacons[1]).toBe("name=/a?b=1&_=5|type=failure|time=0|reason=404|url=/a?b=1&_=5");
  });
});

test.each<[string, Parameters<typeof mediaUrl.optimizeImage>[1], string]>([
  [
    "https://sc01.orvqcdn.com/a.jpg_50x50q90.jpg_.webp",
    { fileSize: 300, quality: 80 },
    "/@sc01/a.jpg_300x300q80.jpg",
  ],
  ["//gw.orvqcdn.com/a.png", { fileSize: 300, tpsSize: 100, xz: true }, "/@img/a.png_100x100xz.jpg"],
  ["//static.tradelyn.com/@img/a.png", { xz: true, quality: 80 }, "/@img/a.png_q80.jpg"],
  [
    "//ossgw.orvqcdn.com/a",
    { fileSize: 300, tpsSize: 200 },
    "/@ossgw/a?x-oss-process=image/resize,l_200,limit_1/",
  ],
  ["//img.orvqcdn.com/a.gif", { fileSize: 300 }, "/@img/a.gif"],
  ["http://static.tradelyn.com/own/a.png_50x50.jpg", { fileSize: 300 }, "/own/a.png"],
])("the image %s is fitted", (url, options, path) => {
  expect(mediaUrl.optimizeImage(url, options)).toBe(`//static.tradelyn.com${path}`);
});

test("sizes come from file names, and videos play on the site's host", () => {
  const { getImageHeight, getImageWidth, getVideoUrl } = mediaUrl;
  // The name holds width and height, so 750-300 shown 375 wide is 375 * 300 / 750 = 150 high. A
  // name without sizes gives 0.
  expect([getImageHeight("750-300.png", 375), getImageWidth("750-300.png"), getImageHeight("a.png")]).toEqual(
    [150, 750, 0],
  );
  expect(getVideoUrl("https://video.vendaro.com/7")).toBe("https://video.tradelyn.com/7");
  expect(getVideoUrl("77.mp4")).toBe("//video.tradelyn.com/play/u/242826731/p/e/6/t/1/d/sd/77.mp4.mp4");
});

// An app code that isn't known becomes part of the family name, as in "OrvqApp ZZ9". The digits
// 120304 are split in pairs and stay text, so "03" keeps its zero. A brand is found in capitals
// too, while the model keeps the spelling of the input. A value that isn't a string gives "Other"
// throughout.
test.each<[unknown, object]>([
  ["OrvqApp(VNDQ/10.2.3)", { agent: { family: "Mobile Vendaro", major: "10", minor: "2", patch: "3" } }],
  ["OrvqApp(ZZ9/4.1)", { agent: { family: "OrvqApp ZZ9", major: "4" } }],
  ["CoinveraClient/10.5 MiniProgram", { agent: { family: "Coinvera MiniProgram" } }],
  ["aweme_lite_23.1.0", { agent: { family: "DouYinLite", major: "23" } }],
  ["live_stream_120304", { agent: { family: "HuoShanXiaoShiPin", major: "12", minor: "03", patch: "04" } }],
  ["HeyTapBrowser/45.8", { agent: { family: "HeyTapBrowser", major: "45" } }],
  [
    "Mozilla/5.0 (Linux; Android 12; Redmi Note 11 Build/SKQ1) Chrome/126.0.0.0 Mobile Safari/537.36",
    {
      agent: { family: "Chrome Mobile", major: "126" },
      os: { family: "Android", major: "12" },
      device: { family: "XiaoMi Redmi Note 11", brand: "XiaoMi", model: "Redmi Note 11" },
    },
  ],
  ["my REDMI", { device: { family: "XiaoMi Redmi", model: "REDMI" } }],
  ["my Lenovo", { device: { family: "Lenovo", brand: "Lenovo", model: undefined } }],
  [7, { agent: { family: "Other" }, os: { family: "Other" }, device: { family: "Other" } }],
])("the user agent %s", (userAgent, expected) => {
  // Only the fields that a row names are compared, so the Lenovo row has to state its undefined
  // model to have it checked.
  expect(uaParser.parse(userAgent)).toMatchObject(expected);
});
