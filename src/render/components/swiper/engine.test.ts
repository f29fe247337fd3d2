/*
 * Runs the swiper engine on real elements with fake timers. `create` builds a row of pages, each
 * 100px wide, so an expected offset is -100 times the page's position; a loop puts a clone in
 * front, which shifts every page by one. Tests move the engine by its methods, by synthetic
 * touches or by advancing time, then compare the row's offset and the recorded events.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { SwiperEngine, type SwiperOptions } from "./engine";

const cleanUps: (() => void)[] = [];

beforeEach(() => {
  // Only timeouts and intervals are faked; animation frames and the clock stay real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
});

afterEach(() => {
  // `splice(0)` empties the list as it hands it over, so no clean-up runs twice. It comes before
  // the real timers return, so that `destroy` clears timers of the same fake set that started
  // them.
  for (const cleanUp of cleanUps.splice(0)) cleanUp();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function create(options: SwiperOptions = {}, { pages = 3, hidden = false } = {}) {
  const root = document.body.appendChild(document.createElement("div"));
  root.style.cssText = "width:100px;overflow:hidden";
  root.hidden = hidden;
  root.innerHTML = `<div class="scroller" style="display:flex">${'<div style="flex:0 0 100%"><a href="#">x</a></div>'.repeat(pages)}</div>`;
  const engine = new SwiperEngine(root, options);
  cleanUps.push(() => {
    engine.destroy();
    root.remove();
  });
  const events: [string, object][] = [];
  for (const name of ["movestart", "moveend", "touchend"] as const) {
    engine.on(name, (payload: object) => events.push([name, payload]));
  }
  const { style } = root.querySelector<HTMLElement>(".scroller")!;
  // Returns what `dispatchEvent` does: false once a listener has prevented the default, which
  // takes a cancelable event.
  const touch = (type: string, pageX = 0, pageY = 0) =>
    root.dispatchEvent(
      Object.assign(new Event(type, { cancelable: true }), { changedTouches: [{ pageX, pageY }] }),
    );
  /** The finger comes down at 0 and passes each x. */
  const drag = (...xs: number[]) => {
    touch("touchstart");
    for (const x of xs) touch("touchmove", x);
  };
  // `x` reads the offset that the inline style aims for, not the point a running transition has
  // reached, so no test waits for an animation.
  return { root, engine, events, style, touch, drag, x: () => new DOMMatrix(style.transform).m41 };
}

test("a loop moves onto a clone, and then jumps to the page itself", () => {
  const { root, engine, events, style, x } = create({ loop: true, currentIndex: 2 });
  expect(Array.from(root.querySelectorAll(".scroller > *"), (node) => node.getAttribute("cloned"))).toEqual([
    "1",
    null,
    null,
    null,
    "1",
  ]);
  engine.toNext();
  const move = { prevIndex: 2, currentIndex: 0, direction: 1 };
  // Page 2 lies at -300 behind the leading clone. The next step goes on to the trailing clone of
  // page 0 at -400, and after the 350ms the row jumps without a transition to page 0 itself at
  // -100.
  expect([x(), style.transitionDuration, events]).toEqual([-400, "350ms", [["movestart", move]]]);
  vi.advanceTimersByTime(350);
  expect([x(), style.transitionDuration, events[1]]).toEqual([-100, "0ms", ["moveend", move]]);
  engine.setCurrentItem(0);
  expect(events).toHaveLength(2);
});

test("the row keeps to the finger on a page that shows it smaller", () => {
  const { root, drag, x } = create();
  root.style.setProperty("zoom", "0.5");
  drag(-10, -30);
  // The drag counts from the first move, so the finger travels 20px; at half size the row needs 40
  // of its own pixels to keep up.
  expect(x()).toBe(-40);
});

test.each(["move", "gesture"])("a %s that starts before the jump isn't undone by it", (next) => {
  const { engine, drag, touch, x } = create({ loop: true, currentIndex: 2 });
  engine.toNext();
  vi.advanceTimersByTime(100);
  if (next === "move") engine.toNext();
  else {
    // Page 0 lies at -100 and the finger adds -30. The pending jump would have reset the row to
    // -100 during the second that follows.
    drag(-10, -40);
    vi.advanceTimersByTime(1000);
    expect(x()).toBe(-130);
    touch("touchend");
  }
  vi.advanceTimersByTime(1000);
  expect([engine.currentIndex, x()]).toEqual([1, -200]);
});

// `dragged` is the page's offset plus the travel since the first move. Past either end without a
// loop only a third of the travel counts: 30px moves the row by 10. The last direction decides, so
// a swipe from -80 back to -70 doesn't change the page. `page` is separate from `newIndex` because
// around a loop the event reports 0 while the engine ends on 2.
test.each<
  [string, SwiperOptions, number[], { dragged: number; newIndex: number; direction: number; page: number }]
>([
  ["to the left", {}, [-10, -30], { dragged: -20, newIndex: 1, direction: 1, page: 1 }],
  ["that turns back", {}, [-10, -80, -70], { dragged: -60, newIndex: 0, direction: -1, page: 0 }],
  ["below the threshold", { threshold: 10 }, [-6, -8], { dragged: -2, newIndex: 0, direction: 0, page: 0 }],
  ["beyond the start", {}, [10, 40], { dragged: 10, newIndex: 0, direction: -1, page: 0 }],
  ["beyond the end", { currentIndex: 2 }, [-10, -40], { dragged: -210, newIndex: 2, direction: 1, page: 2 }],
  ["around a loop", { loop: true }, [10, 40], { dragged: -70, newIndex: 0, direction: -1, page: 2 }],
])("a swipe %s", (_, options, xs, { dragged, newIndex, direction, page }) => {
  const { engine, events, drag, touch, x } = create(options);
  drag(...xs);
  expect(x()).toBe(dragged);
  touch("touchend");
  expect(events[0]).toEqual(["touchend", { currentIndex: options.currentIndex ?? 0, newIndex, direction }]);
  expect(engine.currentIndex).toBe(page);
});

test("a diagonal finger is left to the page", () => {
  const { events, touch } = create();
  touch("touchstart");
  // The second move is as far down as it is sideways, which settles the gesture: even the clearly
  // horizontal third one isn't prevented.
  expect([touch("touchmove", -4), touch("touchmove", -7, -7), touch("touchmove", -60, -7)]).toEqual([
    true,
    true,
    true,
  ]);
  touch("touchend");
  expect(events).toEqual([]);
});

test.each([
  ["touchend", 0],
  ["touchcancel", 0],
  ["touchmove", 50],
])("autoplay waits for the finger, and goes on after %s", (type, y) => {
  const { engine, touch } = create({ autoPlay: true });
  touch("touchstart");
  vi.advanceTimersByTime(9000);
  // Nothing moves in the 9 seconds under the finger. A vertical move of 50px hands the gesture to
  // the page, so autoplay resumes without waiting for a touchend.
  touch(type, 0, y);
  vi.advanceTimersByTime(3000);
  expect(engine.currentIndex).toBe(1);
  vi.advanceTimersByTime(9000);
  // Three more intervals have passed, but without a loop autoplay stops at the last page.
  expect([engine.currentIndex, engine.hasNext()]).toEqual([2, false]);
});

test.each([false, true])("a page that is alone moves by itself only if it may: %s", (movesAlone) => {
  const { events, x } = create({ loop: true, autoPlay: true, movesAlone }, { pages: 1 });
  vi.advanceTimersByTime(6000);
  // The second move has just begun at 6000ms, so the row is aimed at the clone at -200. If it may
  // not move, it rests on its page at -100.
  expect([events.filter(([name]) => name === "movestart").length, x()]).toEqual(
    movesAlone ? [2, -200] : [0, -100],
  );
});

test("visitors who want less motion see the pages change without any", () => {
  vi.spyOn(window, "matchMedia").mockReturnValue({ matches: true } as MediaQueryList);
  const { engine, style } = create({ loop: true, autoPlay: true });
  vi.advanceTimersByTime(3000);
  expect([engine.currentIndex, style.transitionDuration]).toEqual([1, "0ms"]);
});

test("created while hidden, it stays on its page and shows that one", async () => {
  const { root, engine, drag, touch, x } = create({ loop: true }, { hidden: true });
  drag(-10, -60);
  touch("touchend");
  expect(engine.currentIndex).toBe(0);
  // No resize event is sent: the engine has to notice by itself that it now has a width.
  root.hidden = false;
  await vi.waitFor(() => expect(x()).toBe(-100));
});

test("a page's number may come from an attribute, or be missing", () => {
  const { engine } = create({ loop: true });
  // A string must end up as the number 1, and a missing number leaves the page as it is.
  for (const page of ["1", undefined]) {
    engine.setCurrentItem(page as any);
    expect(engine.currentIndex).toBe(1);
  }
});

test("a resize measures only the swiper without a distance", () => {
  const swipers = [create({ currentIndex: 1 }), create({ currentIndex: 1, distance: 70 })];
  for (const { root } of swipers) root.style.width = "200px";
  window.dispatchEvent(new Event("resize"));
  // With a distance of 70, page 1 stays at -70 whatever the width.
  expect(swipers.map(({ x }) => x())).toEqual([-200, -70]);
});

test("the focus brings its page into view", () => {
  const { root, engine } = create();
  root.querySelectorAll("a")[2]!.focus();
  // The browser would also scroll the clipped root to the focused link, which would add to the
  // row's own offset, so `scrollLeft` has to be 0.
  expect([engine.currentIndex, root.scrollLeft]).toEqual([2, 0]);
});

test("with noMove a swipe is only reported", () => {
  const { events, style, drag, touch } = create({ noMove: true });
  drag(-10, -60);
  touch("touchend");
  expect([style.transform, events]).toMatchObject(["", [["touchend", { direction: 1 }]]]);
});

test("without pages, and once destroyed, nothing happens", () => {
  const empty = create({ loop: true, autoPlay: true }, { pages: 0 });
  empty.engine.toNext();
  const { engine, events, style } = create({ loop: true, autoPlay: true, countsFromMoves: true });
  engine.toPrev();
  engine.destroy();
  engine.toPrev();
  // The one event is the movestart of the first `toPrev`: `destroy` cancels the moveend that was
  // due, and leaves no timer behind for either engine.
  expect([empty.events, events.length, style.willChange, vi.getTimerCount()]).toEqual([[], 1, "auto", 0]);
});
