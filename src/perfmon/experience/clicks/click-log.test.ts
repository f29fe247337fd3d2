import { beforeAll, expect, test, vi } from "vitest";
import { createEventLogger } from "../custom-events";
import { watchClicks } from "./click-log";

const log = vi.fn();
const sdk: any = { log };

beforeAll(() => watchClicks(sdk));

/** The entries for a click on the element with the attribute `hit`. */
function click(markup: string) {
  log.mockClear();
  document.body.innerHTML = markup;
  document.querySelector("[hit]")?.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  return log.mock.calls.map(([, entry]) => entry);
}

const pointer = 'style="cursor:pointer"';

test.each([
  ["<button hit>1,299.00</button>", "button", "666"],
  ['<a href="/a"><b hit>* Orders (12)：</b><i class="Badge">3</i></a>', "link", "Orders "],
  ['<a href="http://a.b/"><img hit></a>', "link", "http://a.b/"],
  [`<img hit ${pointer}>`, "icon-button", "ICON_BUTTON"],
  ['<input hit type="submit" value="Pay">', "button", "Pay"],
  ['<input hit type="password" value="secret">', "password", "UNKNOWN"],
  ['<input hit type="tel" name="pin" value="secret">', "tel", "UNKNOWN"],
  ['<input hit id="password" value="shown">', "text", "UNKNOWN"],
  ['<input hit autocomplete="one-time-code" value="847 291">', "text", "UNKNOWN"],
  ['<textarea hit name="token">secret</textarea>', "textarea", "UNKNOWN"],
  ['<input hit placeholder="Name">', "text", "Name"],
  ["<p><label>A</label><input><label>B:</label><textarea hit></textarea></p>", "textarea", "B"],
  ['<label><input type="radio"><span hit>Yes</span></label>', "radio", "Yes"],
  ['<div role="tab"><span hit>New</span></div>', "tab", "New"],
  ['<ul><li hit class="x-page">2</li></ul>', "pagination", "666"],
  ['<div hit class="date-picker">Today</div>', "date", "Today"],
  ['<div hit class="my-btn">Go</div>', "button", "Go"],
  ['<style>.prev::after { content: "<" }</style><div hit class="prev"></div>', "icon-button", "<"],
  ['<div hit><label>Size</label><select style="display:none"></select></div>', "select", "Size"],
  [`<div ${pointer}>Card<span hit></span></div>`, "clickable", "Card"],
  ["<div hit data-spm-click>Own</div>", "custom", "Own"],
  ['<button hit data-xux-log="feature=menu&text=More">x</button>', "menu", "More"],
])("%s", (markup, feature, text) => {
  expect(click(markup)).toMatchObject([{ feature, text }]);
});

const box = (px: number, attributes = "") => `<div style="width:${px}px;height:${px}px" ${attributes}>`;

test.each([
  "<p hit>Text</p>",
  '<div hit class="next-btn">Go</div>',
  '<a href="/a"><b hit data-autolog="ignore">x</b></a>',
  `${box(300, 'role="tab"')}${box(100)}${box(10, "hit")}`,
])("no control: %s", (markup) => {
  expect(click(markup)).toEqual([]);
});

test("a click in a block is logged twice, with paths and the control's own fields", () => {
  const entries = click(`<div></div><div data-autolog="feature=block&text=Offers">
    <p id="row"><a hit data-autolog="text=Buy&sku=7&logtype=x">x</a></p></div>`);
  expect(entries.map((entry) => JSON.stringify(entry))).toEqual([
    '{"feature":"custom","text":"Buy","xpath":"//*[@id=\\"row\\"]/a","selector":"","logtype":"CLK","sku":"7"}',
    '{"feature":"block-click","text":"Offers","xpath":"/html/body/div[2]","selector":"","logtype":"CLK"}',
  ]);
});

test.each([
  [["c", "a", 3, { own: 1 }], '{"own":1,"p1":"c","p2":"a","p3":3,"p4":"CLK"}'],
  [[{ ec: "c", et: "EXP", xpath: "/a" }], '{"p1":"c","p4":"EXP","p5":"/a"}'],
  [[{ own: 1 }, "a"], '{"p2":"a","p4":"CLK"}'],
  [["c", {}, "l"], undefined],
  [[], undefined],
])("the custom event %j", (args, entry) => {
  log.mockClear();
  createEventLogger(sdk)(...args);
  expect(JSON.stringify(log.mock.calls[0]?.[1])).toBe(entry);
});
