/*
 * Opens dialogs under fake timers and checks the events they fire, what they leave in the page,
 * how they stack and where the focus goes. Time moves just when a test advances it, so `settle`
 * stands between an action and a look at its final state. A test that skips `settle` looks at the
 * dialog in the middle of its fade, or at one without a transition.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { click, mount, press, watch } from "./kit-for-tests";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const settle = () => vi.advanceTimersByTime(600);
const closingEvents = "cancelHide hide okHidden cancelHidden hidden";
/**
 * A mounted dialog counts as well, so a hidden one that stays in the page gives 1, and an open one
 * with its backdrop 2.
 */
const leftovers = () => jQuery(".korb-modal, .korb-modal-backdrop").length;
const cancelled = ["cancelHide", "hide", "cancelHidden", "hidden"];

// Each row names a way to close, does it and lists the events due. A second OK click during the
// closing must add none, and whatever isn't OK counts as cancelling.
test.each<[string, (dialog: JQuery) => unknown, string[]]>([
  ["OK", (dialog) => click(dialog.find("[data-ok]")), ["hide", "okHidden", "hidden"]],
  [
    "OK twice",
    (dialog) => dialog.find("[data-ok]").trigger("click").trigger("click"),
    ["hide", "okHidden", "hidden"],
  ],
  ["cancel", (dialog) => click(dialog.find(".btn-default")), cancelled],
  ["Esc", (dialog) => press(dialog, "keyup", "Escape"), cancelled],
  ["the backdrop", () => click(jQuery(".korb-modal-backdrop")), cancelled],
  ["its timeout", () => vi.advanceTimersByTime(3000), cancelled],
])("a dialog closed by %s leaves the page", (_, close, expected) => {
  // The two `settle` calls take 1200 ms of the 3000, so the timeout can't be what closes the
  // dialog in the other rows.
  const dialog = jQuery.confirm({ body: "?", timeout: 3000 });
  const events = watch(dialog, closingEvents);
  settle();
  close(dialog);
  settle();
  expect([events, leftovers()]).toEqual([expected, 0]);
});

test("alert and confirm have their texts; the caller's options win", () => {
  const hidden = vi.fn();
  expect(jQuery.alert("<b>text</b>").text()).toBe("×注意text确定");
  const dialog = jQuery.confirm({ id: "mine", okBtn: "好", closeBtn: false, width: "large", hidden });
  // The `×` belongs to the close button, so with `closeBtn: false` the text starts at the title.
  expect([dialog.text(), dialog[0]!.id, dialog.css("margin-left")]).toEqual(["提示好取消", "mine", "-395px"]);
  dialog.modal("hide");
  settle();
  // The contexts are the `this` values of the calls: one call, on the dialog's element.
  expect(hidden.mock.contexts).toEqual([dialog[0]]);
});

test("the latest okHide listener can veto; a refused OK doesn't turn a later cancel into one", () => {
  const veto = () => false;
  const dialog = jQuery
    .confirm({ transition: false })
    .on("okHide", () => true)
    .on("okHide", veto);
  const events = watch(dialog, closingEvents);
  click(dialog.find("[data-ok]"));
  // The first listener's `true` doesn't outweigh the later `false`, so the closing doesn't even
  // start.
  expect(events).toEqual([]);
  // OK now gets past `okHide`, but the one-time `hide` veto stops it, which leaves a lone `hide`
  // in the record. The cancel after it must end in `cancelHidden`, not in `okHidden`.
  dialog.off("okHide", veto).one("hide", veto);
  click(dialog.find("[data-ok]"));
  click(dialog.find(".btn-default"));
  expect(events).toEqual(["hide", ...cancelled]);
});

test("whichever of show and hide comes last decides, also in the middle of a fade", () => {
  const dialog = mount('<div class="korb-modal hide fade" tabindex="-1">x</div>');
  dialog.modal("show").modal("hide");
  settle();
  expect([dialog.is(":visible"), leftovers()]).toEqual([false, 1]);
  dialog.modal("show");
  settle();
  dialog.modal("hide").modal("show");
  settle();
  expect([dialog.is(".in:visible"), leftovers()]).toEqual([true, 2]);
  dialog.modal("hide");
});

test("pressed twice, by mouse or key, the opener of a dialog opens it once and for good", () => {
  // The opener starts with the focus, as after a real press. If it kept it, a second Enter would
  // press it again.
  const opener = mount("<button>").trigger("focus");
  const dialog = jQuery.confirm("?");
  // The second click of a double click lands on the backdrop.
  expect(document.activeElement).not.toBe(opener[0]);
  jQuery(".korb-modal-backdrop")[0]!.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 2 }));
  settle();
  expect(dialog.is(".in:visible")).toBe(true);
  dialog.modal("hide");
  settle();
  expect(leftovers()).toBe(0);
});

test("a dialog covers an earlier one with its backdrop, though it stands before it in the document", () => {
  const later = mount('<div class="korb-modal hide" style="width:40px;height:40px;margin-left:0"></div>');
  const earlier = jQuery.alert({ transition: false, height: 300 });
  later.modal("show");
  // Takes a point 20px in from the right edge and 20px down, near the middle of the 40px dialog,
  // and keeps it inside the window.
  const topmostAt = ([dialog]: JQuery) => {
    const { right, top } = dialog!.getBoundingClientRect();
    return document.elementFromPoint(Math.min(right, innerWidth) - 20, top + 20);
  };
  // At its own corner the dialog shown last is hit; at the other dialog's corner the second
  // backdrop is hit, so that dialog lies beneath it.
  expect([topmostAt(later), topmostAt(earlier)]).toEqual([later[0], jQuery(".korb-modal-backdrop")[1]]);
  later.modal("hide");
});

test("of dialogs over one another each gets the focus in turn, so that keys close them all", () => {
  const dialogs = ["a", "b", "c"].map((id) => jQuery.alert({ id, body: "!" })[0]!);
  mount('<button id="behind">');
  // Goes from the dialog opened last to the first. Focusing the button behind must hand the focus
  // to the topmost one still open.
  for (const dialog of dialogs.reverse()) {
    settle();
    document.getElementById("behind")!.focus();
    expect(document.activeElement).toBe(dialog);
    press(jQuery(dialog), "keyup", "Escape");
  }
  settle();
  expect(leftovers()).toBe(0);
});

test("a trigger opens its dialog, which holds the focus and then gives it back", async () => {
  const trigger = mount('<a href="/page#d" data-toggle="modal" data-backdrop="static">open</a>');
  const dialog = mount('<div id="d" class="korb-modal hide" tabindex="-1" style="height:300px"></div>');
  click(trigger);
  // With a `static` backdrop this click mustn't close the dialog.
  click(jQuery(".korb-modal-backdrop"));
  trigger.trigger("focus");
  expect(document.activeElement).toBe(dialog[0]);
  // In a window 800px high this is 500 / 2.618 - 400, about -209.01, cut to -209px.
  expect(dialog.css("margin-top")).toBe(`${Math.trunc((innerHeight - 300) / 2.618 - innerHeight / 2)}px`);
  expect(dialog.modal("shadeIn").modal("shadeIn").find(".shade").length).toBe(1);
  dialog.modal("okHide");
  // The clock stands still, so the focus has to return without a timer; this just lets queued
  // microtasks run.
  await Promise.resolve();
  expect(document.activeElement).toBe(trigger[0]);
});
