/*
 * Checks the helpers through the same `util` object that pages get, with real cookies and a
 * laid-out element in the document.
 */
import { afterEach, expect, test } from "vitest";
import { eraseCookie, readCookie, writeCookie } from "../../../shared/cookies";
import { element } from "../../../shared/markup";
import { util } from "./index";

// Cookies outlive a test. A leftover `lgc`, for one, would make the next visitor count as logged
// in.
afterEach(() => {
  for (const name of ["_l_g_", "_nk_", "tracknick", "lgc", "mt"]) eraseCookie(name);
});

// `_l_g_` alone is no login, but it is one beside `tracknick` or `_nk_`, and `lgc` is one by
// itself. In the fourth case the value decodes to an escaped "<", then b>"&, and just the "b" is
// left.
test.each([
  [{ _nk_: "a\\u4E2Db" }, false, "a中b"],
  [{ _l_g_: "1", tracknick: "ann" }, true, ""],
  [{ _l_g_: "1" }, false, ""],
  [{ lgc: "%5Cu003cb%3E%22%26" }, true, "b"],
  [{ _l_g_: "1", _nk_: "%D6%D0" }, true, "D6D0"],
])("the visitor of the cookies %j", (cookies, isLogin, nick) => {
  for (const [name, value] of Object.entries(cookies)) writeCookie(name, value);
  expect([util.isLogin(), util.getNick()]).toEqual([isLogin, nick]);
});

test("cookies are stored encoded", () => {
  util.setCookie("mt", "ci=3_0", 7, "", "/");
  expect([readCookie("mt"), util.getCookie("mt"), util.getCookie("t")]).toEqual(["ci%3D3_0", "ci=3_0", ""]);
});

// U+00E9 is below the GBK limit, so it gets its UTF-8 bytes. The emoji has no pair and becomes the
// reference &#128512; in percent-encoding.
test.each([
  ["", ""],
  ["a 中é文", "a%20%D6%D0%C3%A9%CE%C4"],
  ["丂龥", "%81%40%FD%9B"],
  ["😀", "%26%23128512%3B"],
])("%s in GBK", (text, encoded) => {
  expect(util.encodeGBK(text)).toBe(encoded);
});

test("measures and styles an element", () => {
  const box = element("div", { style: "width:100px;padding:5px;border:2px solid;margin:10px" });
  document.body.append(box);
  util.css(box, "marginLeft", "20px");
  const widths = [undefined, "border", "margin"] as const;
  // Padding and border make the box 114 wide: 104 is that less 10 of padding, 118 that plus 4 of
  // border, 144 that plus margins of 20 and 10.
  expect(widths.map((extra) => util.getWH(box, "width", extra))).toEqual(["104px", "118px", "144px"]);
  box.remove();
});
