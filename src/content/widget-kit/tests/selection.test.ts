/*
 * Checks the controls that hold a choice: check boxes, radios, dropdowns and the tree of selects.
 * The first three are driven by native clicks and plugin calls, and judged by classes, values and
 * `change` events. The tree's requests are held back by `mountTree`, so a test decides which
 * response arrives when. Spies are restored after each test, which gives `jQuery.ajax` back.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { Tree } from "../tree";
import { click, mount, watch } from "./kit-for-tests";

afterEach(() => vi.restoreAllMocks());

test("a check box runs methods from the second call on, and its wrapper follows", () => {
  const box = mount('<label class="checkbox-pretty"><input type="checkbox"></label>');
  const changes = watch(box, "change");
  // A row holds a method, the wrapper's state classes after it and the number of `change` events.
  // The first `check` just creates the instance, hence no class and no event.
  const steps = [
    ["check", "", 0],
    ["check", "checked", 1],
    ["halfcheck", "halfchecked", 0],
    ["toggle", "checked", 2],
    ["disable", "checked disabled", 1],
    ["uncheck", "checked disabled", 0],
    ["enable", "checked", 1],
  ] as const;
  for (const [method, classes, events] of steps) {
    box.checkbox(method);
    // `slice(1)` leaves out `checkbox-pretty`, and `splice(0)` empties the record, so events are
    // counted per step. The method is compared with itself to name the failing step.
    expect([method, [...box[0]!.classList].slice(1).join(" "), changes.splice(0).length]).toEqual([
      method,
      classes,
      events,
    ]);
  }
});

test("the tick follows the input through a reset", () => {
  const form = mount(
    '<form><label class="checkbox-pretty"><input type="checkbox"><span></span></label></form>',
  );
  // The tick is generated content, which the DOM doesn't show, so it is read from the computed
  // style.
  const hasTick = () => getComputedStyle(form.find("span")[0]!, "::after").content !== "none";
  click(form.find("input"));
  expect(hasTick()).toBe(true);
  // `trigger` also calls the form's own `reset()`. That fires no `change` on the input, so a tick
  // that relied on the event would stay.
  form.trigger("reset");
  expect(hasTick()).toBe(false);
});

test("a radio takes the mark from the others of its name", () => {
  // The quotes and brackets in the name would break a selector that used it unescaped.
  const radios = mount('<label class="radio-pretty"><input type="radio" name=\'a["b"]\'></label>'.repeat(2));
  click(radios.eq(0));
  click(radios.eq(1));
  expect(radios.get().map((label) => label.classList.contains("checked"))).toEqual([false, true]);
});

test("noConflict gives one name back and returns the kit's plugin", () => {
  const radio = jQuery.fn.radio.noConflict();
  // jQuery itself has no `radio`, so undefined comes back. Both names share one constructor.
  expect([jQuery.fn.radio, radio.Constructor]).toEqual([undefined, jQuery.fn.checkbox.Constructor]);
  // The tests of this file share one jQuery, so the plugin has to be put back.
  jQuery.fn.radio = radio;
});

const dropdown = `<div class="korb-dropdown select"><div class="dropdown-inner">
<button data-toggle="dropdown"><span></span></button><input type="hidden"><ul class="korb-dropdown-menu">
<li><a href="#" value="1"><b>One</b></a></li><li class="disabled"><a href="#" value="2">Two</a></li></ul></div></div>`;

test("one dropdown is open at a time, and any other click closes it", () => {
  const menus = mount(dropdown.repeat(3));
  const open = () => menus.index(menus.filter(".open"));
  menus.eq(2).addClass("disabled");
  // Pairs of the dropdown clicked and the one open afterwards, -1 for none. Clicking the disabled
  // third one closes the first and opens nothing.
  for (const [toggle, expected] of [
    [0, 0],
    [1, 1],
    [1, -1],
    [0, 0],
    [2, -1],
    [1, 1],
  ] as const) {
    click(menus.eq(toggle).find("button"));
    expect([toggle, open()]).toEqual([toggle, expected]);
  }
  document.body.click();
  expect(open()).toBe(-1);

  // All that iPhones tell of a tap on plain content.
  const endTouch = (element: Element) => element.dispatchEvent(new Event("touchend", { bubbles: true }));
  click(menus.eq(1).find("button"));
  // The link is inside the menu. Closing at this touch would take the menu away before the tap's
  // click could choose an item.
  endTouch(menus.eq(1).find("a")[0]!);
  expect(open()).toBe(1);
  endTouch(document.body);
  expect(open()).toBe(-1);
});

test("choosing an item fills input and toggle; a disabled item doesn't", () => {
  const menu = mount(dropdown);
  const changes = watch(menu, "change");
  menu.find("button").dropdown("show");
  // The first click chooses and closes the menu. The second reaches the disabled item and must
  // change nothing, hence a single `change` below.
  for (const link of menu.find("a")) link.click();
  expect([menu.find("input").val(), menu.find("span").html(), changes.length]).toEqual([
    "1",
    "<b>One</b>",
    1,
  ]);
  expect([menu.hasClass("open"), menu.find(".active").text()]).toEqual([false, "One"]);
});

/** A tree whose requests wait until the test responds. Ids of two digits are leaves. */
function mountTree(attributes = "") {
  // Holds the latest request per parent id, as strings; the top level is asked for as "0".
  const waiting = new Map<string, JQuery.Deferred<unknown>>();
  const ajax = vi.spyOn(jQuery, "ajax").mockImplementation(((_: string, { data }: any) => {
    waiting.set(data.id, jQuery.Deferred());
    return waiting.get(data.id);
  }) as any);
  const element = mount(`<div data-src="/areas" ${attributes}></div>`).tree();
  const respond = (parent: number) => {
    // Parent 0 gets 1 and 2; parent 2 gets the leaves 21 and 22. The unclosed `<i>` shows whether
    // texts pass through unparsed.
    const data = [1, 2].map((n) => ({
      id: parent * 10 + n,
      value: `<i>${parent * 10 + n}`,
      isleaf: parent > 0,
    }));
    // Throws if the tree hasn't asked for this parent, so each `respond` also proves a request.
    waiting.get(String(parent))!.resolve({ code: 200, data });
  };
  const choose = (id: number) => element.find("select").first().val(id).trigger("change");
  const datas = () => (element.data("tree") as Tree).datas;
  return { element, ajax, waiting, respond, choose, datas };
}

test("a preset path unfolds level by level, and ends at its leaf", () => {
  const { element, respond, datas } = mountTree('data-val="[2, 21]"');
  respond(0);
  respond(2);
  expect(datas()).toEqual({ value: ["2", "21"], text: ["<i>2", "<i>21"] });
  // A second call leaves one level with an empty choice; the preset path isn't followed again.
  element.tree();
  expect(datas().value).toEqual([""]);
});

test("a late response for an earlier choice adds no level, but is cached", () => {
  const { ajax, respond, choose, datas } = mountTree('data-placeholder=""');
  // This list preselects 1, so the request for 1 is already waiting when 2 is chosen.
  respond(0);
  choose(2);
  respond(2);
  respond(1);
  expect(datas().value).toEqual(["2", "21"]);
  choose(1);
  // The three requests were for 0, 1 and 2. Choosing 1 again is served from the late response.
  expect([datas().value, ajax.mock.calls.length]).toEqual([["1", "11"], 3]);
});

// An error code despite its data, a success with an empty list, and no response body.
test.each([{ code: 500, data: [{ id: 1 }] }, { code: 200, data: [] }, null])(
  "%j adds no level",
  (response) => {
    const { element, waiting } = mountTree();
    waiting.get("0")!.resolve(response);
    expect(element.children().length).toBe(0);
  },
);
