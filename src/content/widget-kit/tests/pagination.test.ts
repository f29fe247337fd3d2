/*
 * Checks the page bar and `jQuery.filesize` through their public calls. `shown` writes a bar as
 * one line, with active and disabled items in brackets, for comparison.
 */
import { expect, test, vi } from "vitest";
import { click, mount, press } from "./kit-for-tests";

const shown = (host: JQuery) =>
  host
    .find("li")
    .get()
    .map((item) => (item.matches(".active, .disabled") ? `[${item.textContent}]` : item.textContent))
    .join(" ");

// The first row's window of 3 is raised to 5. In the last, a width of 6 gives a reach of 1.5: one
// page before the current one, two after.
test.each([
  [6, 3, 1, "[1] 2 3 4 5 6"],
  [10, 5, 3, "1 2 [3] 4 ... 10"],
  [10, 5, 4, "1 ... 3 [4] 5 ... 10"],
  [10, 5, 7, "1 ... 6 [7] 8 ... 10"],
  [10, 5, 8, "1 ... 7 [8] 9 10"],
  [10, 6, 5, "1 ... 4 [5] 6 7 ... 10"],
])("%i pages, window %i, page %i: %s", (pages, displayPage, currentPage, expected) => {
  const host = mount("<div>");
  host.pagination({ pages, displayPage, currentPage });
  // The slice drops the previous and next items.
  expect(shown(host).split(" ").slice(1, -1).join(" ")).toBe(expected);
});

test("a list that empties and fills again is on page 1", () => {
  const host = mount("<div>");
  const bar = host.pagination({
    itemsCount: 30,
    currentPage: 3,
    showCtrl: true,
    displayInfoType: "itemsCount",
  });
  bar.updateItemsCount(0);
  expect(shown(host)).toBe("[«上一页] [下一页»]");
  expect(host.pagination("updateItemsCount", 11)).toBe(bar);
  expect(shown(host)).toBe("[«上一页] [1] 2 下一页»");
  expect(host.text()).toContain("共\u00a011\u00a0条");
});

test.each([false, true])("only a real choice is reported; remote: %s", (remote) => {
  const host = mount("<div>");
  const onSelect = vi.fn();
  const bar = host.pagination({ pages: 9, showCtrl: true, remote, onSelect });
  // On page 1 the first two are refused; the last reports 2.
  for (const item of [".prev", ".active", ".next"]) click(host.find(`${item} a`));
  // Of 9 pages just "7" is valid.
  for (const typed of ["0", "10", "x", "7"]) press(host.find(".page-num").val(typed), "keydown", "Enter");
  expect([onSelect.mock.calls.flat(), bar.currentPage]).toEqual([[2, 7], remote ? 1 : 7]);
});

test("file sizes", () => {
  // An empty string counts as 0. From 1000 on the unit is kB: 1000 / 1024 gives 0.98.
  const sizes = ["", 0.2, 999, 1000, 1536, 1048576, 5e6].map((size) => jQuery.filesize(size));
  expect(sizes).toEqual(["0B", "0B", "999B", "0.98kB", "1.50kB", "1.00MB", "4.77MB"]);
  expect(jQuery.filesize(1536, { round: 0 })).toBe("2kB");
  for (const size of [-1, "big"]) expect(() => jQuery.filesize(size)).toThrow("无效的size参数");
});
