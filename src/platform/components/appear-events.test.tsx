import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render, View } from ".";

const heard: string[] = [];
let list: HTMLElement;

beforeEach(() => {
  heard.length = 0;
  const hear = (event: any) => heard.push(`${event.type} ${event.detail.direction}`);
  list = document.body.appendChild(document.createElement("div"));
  list.style.cssText = "height: 200px; overflow: auto";
  const draw = () =>
    render(
      [
        <div key="a" style={{ height: "1000px" }} />,
        <View key="b" style={{ height: "50px" }} onAppear={hear} onDisappear={hear} />,
        <View key="c" style={{ height: "50px" }} onAppear={() => heard.push("once")} isonce />,
        <div key="d" style={{ height: "1000px" }} />,
      ],
      list,
    );
  draw();
  draw();
});

afterEach(() => {
  render(null, list);
  list.remove();
});

async function scrollTo(top: number, expected: string[]) {
  list.scrollTop = top;
  await vi.waitFor(() => expect(heard).toEqual(expected));
  heard.length = 0;
}

test("elements hear when they come into view and leave it", async () => {
  await scrollTo(950, ["appear up", "once"]);
  await scrollTo(1500, ["disappear up"]);
  await scrollTo(950, ["appear down"]);
  await scrollTo(0, ["disappear down"]);
});

test("an element that is taken away hears nothing more", async () => {
  await scrollTo(950, ["appear up", "once"]);
  render(null, list);
  await new Promise((done) => requestAnimationFrame(() => setTimeout(done, 50)));
  expect(heard).toEqual([]);
});
