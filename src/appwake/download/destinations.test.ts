/*
 * Each case sends a query string down the page's own path: `detect` reads the user agent,
 * `describeVisit` adds the parsed query, and `destinationOf` or `downloadsFor` chooses the URLs.
 * The first table covers where the link types lead, the second which `internal` links are refused,
 * and the third which Android package a channel gets. The cases share no state, since `visit`
 * builds a new description from its arguments.
 */
import { expect, test } from "vitest";
import { detect } from "../../loader/detector/detect";
import { destinationOf, downloadsFor } from "./destinations";
import { describeVisit } from "./visit";

/**
 * With this user agent `webUrl` has to be dropped. The one below counts as an app of the group,
 * where it is kept.
 */
const browser = "(Linux; Android 14) Chrome/126.0 Mobile Safari";
const app = `${browser} OrvqApp(VNDQ/10.30.0)`;
const visit = (query: string, ua = browser) => describeVisit(detect({ ua }), ua, `?${query}`);
const home = "lumeria://tab.switch/home?S";
const search = JSON.stringify({
  action: "internal:url=lumeria://m.lumeria.com/page/searchItem?searchType=item&keyword=橙&S",
});

// The columns are the query, the app URL and the web URL inside an own app, with S for the traffic
// source. A repeated `type` loses its unknown values, so shop and odd give shop, while a single
// odd goes home despite its `dl_redirect`.
test.each([
  [
    "type=detail&key=123",
    "lumeria://page.lmr/itemDetail?itemId=123&S",
    "//detail.lumeria.com/item.htm?id=123",
  ],
  ["type=shop&type=odd&key=7", "lumeria://page.lmr/shop?shopId=7&S", "//shop7.m.vendaro.com/?cpp=1"],
  ["type=list&key=%E6%A9%99", `lumeria://lumeriaclient/?${search}`, undefined],
  ["type=internal&key=lumeria://a?b", "lumeria://a?b&S", "lumeria://a?b"],
  ["type=web&key=//a.com&dl_redirect=//b.com", "lumeria://page.lmr/webview?url=//a.com&S", undefined],
  ["dl_redirect=//b.com", "lumeria://page.lmr/webview?url=//b.com&S", undefined],
  ["type=detail", home, undefined],
  ["type=odd&key=1&dl_redirect=//b.com", home, undefined],
  ["type=internal&key=%20%09javascript:alert(1)", home, undefined],
  ["type=shop&key=x.evil.com/", home, undefined],
  ["type=detail&key=1%23Intent", home, undefined],
  ["type=internal&key=//www.lumeria.com/a?b%26c", "//www.lumeria.com/a?b&c&S", "//www.lumeria.com/a?b&c"],
])("%s", (query, nativeUrl, webUrlInApp) => {
  const found = destinationOf(visit(query));
  // The source holds the current time, so it is swapped for S before comparing. No label applies
  // and no `beaconry` is given, hence "other", "download" and 0.
  const readable = decodeURIComponent(found.nativeUrl).replace(
    /gvlq_sk=5\.\d+\.other\.third-download-0&_ns=1/,
    "S",
  );
  // `destinationOf` appends the visitor's raw query to the app URL, so the expected value gets it
  // too, decoded like the rest.
  expect([readable, found.webUrl]).toEqual([`${nativeUrl}&${decodeURIComponent(query)}`, undefined]);
  expect(destinationOf(visit(query, app)).webUrl).toBe(webUrlInApp);
});

// An own link leaves `isForeign` unset, so the table expects undefined and not false.
// `https:evil.example` fails because a web URL needs its two slashes.
test.each([
  ["https://evil.example/", true],
  ["//evil.example/www.lumeria.com", true],
  ["https://www.lumeria.com@evil.example/", true],
  ["https://evillumeria.com/", true],
  ["https:evil.example", true],
  ["https:/\\\\evil.example/", true],
  // Decoded again, its host is another.
  ["https://evil.example%2F@www.lumeria.com/", true],
  ["data:text/html,a", true],
  ["https://www.coinvera.com/fees", undefined],
  ["LUMERIA://page.lmr/shop", undefined],
])("a link to %s is refused: %s", (key, isForeign) => {
  // Encoding the key lets its `&`, `#` and `%` survive the parsing of the query, which decodes it
  // once.
  const found = destinationOf(visit(`type=internal&key=${encodeURIComponent(key)}`, app));
  expect(found.isForeign).toBe(isForeign);
  if (isForeign)
    expect([found.webUrl, found.nativeUrl]).toEqual([undefined, expect.stringMatching(/^lumeria:\/\/tab/)]);
});

// Of two packages for the same `src` the last wins, and an unlisted `src` gets the general one. A
// package on the mall's own phone host also receives the visitor's query.
test.each([
  ["src=other", "//cdn/all.apk"],
  ["src=a", "//cdn/last.apk"],
  ["src=own&x=1", "https://m.lumeria.com/get?v=2&src=own&x=1"],
])("the Android package for %s", (query, url) => {
  const androidSrcDownloadUrlList = [
    { src: "a", href: "//cdn/first.apk" },
    { src: "a", href: "//cdn/last.apk" },
    { src: "own", href: "https://m.lumeria.com/get?v=2" },
  ];
  const data = { androidDownloadUrl: "//cdn/all.apk", androidSrcDownloadUrlList };
  expect(downloadsFor(data, visit(query)).downloadUrl).toBe(url);
});
