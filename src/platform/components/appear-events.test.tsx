/*
 * Scrolls a real list and checks which appear events its elements get, in which direction, and
 * that none follow once they are unmounted.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render, View } from ".";

const events: string[] = [];
let list: HTMLElement;

beforeEach(() => {
  events.length = 0;
  const record = (event: any) => events.push(`${event.type} ${event.detail.direction}`);
  list = document.body.appendChild(document.createElement("div"));
  list.style.cssText = "height: 200px; overflow: auto";
  const renderList = () =>
    render(
      [
        <div key="a" style={{ height: "1000px" }} />,
        <View key="b" style={{ height: "50px" }} onAppear={record} onDisappear={record} />,
        <View key="c" style={{ height: "50px" }} onAppear={() => events.push("once")} isonce />,
        <div key="d" style={{ height: "1000px" }} />,
      ],
      list,
    );
  renderList();
  // A second render must not make the elements report twice.
  renderList();
});

afterEach(() => {
  render(null, list);
  list.remove();
});

/**
 * Compares the whole list, then empties it, so each call sees only its own scroll's events.
 */
async function scrollTo(top: number, expected: string[]) {
  list.scrollTop = top;
  await vi.waitFor(() => expect(events).toEqual(expected));
  events.length = 0;
}

test("elements get an event when they enter the viewport and when they leave it", async () => {
  await scrollTo(950, ["appear up", "once"]);
  await scrollTo(1500, ["disappear up"]);
  // The list shows 950 to 1150, so b and c are both in view again, but c is no longer observed
  // since it left at 1500.
  await scrollTo(950, ["appear down"]);
  await scrollTo(0, ["disappear down"]);
});

test("an unmounted element gets no further event", async () => {
  await scrollTo(950, ["appear up", "once"]);
  render(null, list);
  // Silence can't be polled for, so this gives the observer a frame and 50 ms to report.
  await new Promise((done) => requestAnimationFrame(() => setTimeout(done, 50)));
  expect(events).toEqual([]);
});
