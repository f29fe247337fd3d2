/*
 * Drives the time picker on an input, on an input group, inline and in a date picker's container.
 * `openInput` mounts an input at a fixed place and clicks it open; `wheel` finds parts of the hour
 * or minute wheel. `marked` joins the current rows, so 08:15 reads "0815" and no picker reads as
 * an empty string.
 */
import { expect, test } from "vitest";
import { click, mount, press, watch } from "./kit-for-tests";

const wheel = (role: string, selector: string) => jQuery(`[data-role=${role}] ${selector}`);
const marked = () => jQuery(".timepicker .current").text();

function openInput(style = "top:0") {
  const input = mount(`<input data-toggle="timepicker" style="position:fixed;${style}">`);
  click(input);
  return input;
}

test("opens at 00:00 with the value on the third row; buttons wrap around, and rows can be clicked", () => {
  const input = openInput();
  const row = wheel("hour", ".current");
  // Two full rows stand above the current one.
  expect(row.offset()!.top - wheel("hour", ".picker-con").offset()!.top).toBe(2 * row.outerHeight()!);
  const changes = watch(input, "change");
  click(row);
  // Clicking the row that is already current changes no time, so no `change` is due.
  expect([input.val(), changes]).toEqual(["00:00", []]);
  // The hour goes from 00 back to 23, and the row before minute 00 is 59.
  click(wheel("hour", ".J_up"));
  click(wheel("minute", ".current").prev());
  expect(input.val()).toBe("23:59");
  // Minute 59 wraps to 00 without carrying into the hour.
  click(wheel("minute", ".J_down"));
  expect([input.val(), marked(), input.timepicker("getTime")]).toEqual(["23:00", "2300", "23:00"]);
});

test.each([
  ["9:5", "Enter", "09:05"],
  ["25:61", "Escape", "00:00"],
  // The time that the picker opened with, after a wheel has moved away from it.
  ["00:00", "Tab", "00:00"],
])("typing %s and %s gives %s", (typed, key, expected) => {
  const input = openInput();
  click(wheel("minute", ".J_down"));
  // Setting `val` fires no event; the `keyup` is what tells the picker of the typed text.
  press(input.val(typed), "keyup", "0");
  press(input, "keydown", key);
  expect([input.val(), jQuery(".timepicker").length]).toEqual([expected, 0]);
});

// The last number is the picker's left edge: a host at -30px has it moved to 10, one at 40px keeps
// it aligned.
test.each([
  ["top:0;left:-30px", "top", 10],
  ["bottom:0;left:40px", "bottom", 40],
])("a host at %s", (style, edge, left) => {
  openInput(style);
  const picker = jQuery(`.datepicker-orient-${edge}`);
  expect(picker.offset()!.left).toBe(left);
  document.body.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  expect(picker[0]!.isConnected).toBe(false);
});

test("the picker lies over a check box, leaves the focus in its input, and keeps Esc from a dialog", () => {
  const input = openInput();
  const { left, top } = wheel("hour", ".current").offset()!;
  // Puts the check box exactly over the current row, so the hit test shows which of them is on
  // top.
  mount('<label class="checkbox-pretty"><input type="checkbox"></label>')
    .prependTo(document.body)
    .offset({ left, top });
  const hit = document.elementFromPoint(left + 8, top + 14)!;
  // `dispatchEvent` gives false when the default was prevented, and a prevented `mousedown` leaves
  // the focus where it is.
  const movesFocus = hit.dispatchEvent(new MouseEvent("mousedown", { bubbles: true, cancelable: true }));
  const keys = watch(jQuery(document.body), "keyup");
  press(input, "keyup", "Escape");
  expect([hit.className, movesFocus, keys]).toEqual(["current", false, []]);
});

test("an input group opens by its button; before that, update only writes", () => {
  const group = mount('<div class="date"><input><span class="add-on"></span></div>');
  group.timepicker("update", "7:30");
  expect([group.find("input").val(), marked()]).toEqual(["7:30", ""]);
  // Opening reads the written 7:30 and puts it back padded.
  click(group.find(".add-on"));
  expect(group.find("input").val()).toBe("07:30");
  group.timepicker("destory");
  expect(marked()).toBe("");
});

test("inline it starts at its options; in a date picker it keeps the time in the host's data", () => {
  mount("<div>").timepicker({ hour: 8, minute: 15 });
  expect(marked()).toBe("0815");
  const host = mount('<div class="timepicker-container" data-time="10:20">');
  host.timepicker("show");
  const events = watch(host, "time:change");
  host.timepicker("update", "11:00", true);
  // This hits the first `.J_down`, the hour's, and takes 11 to 12. The single event is from this
  // click, so `update` with `true` was silent.
  click(host.find(".J_down"));
  expect([host.data("time"), events.length]).toEqual(["12:00", 1]);
});
