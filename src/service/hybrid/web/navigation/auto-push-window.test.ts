/*
 * Checks when a click on a "_blank" link goes to `pushWindow`, when it is followed in this window
 * and when the browser keeps it.
 */
import { expect, test, vi } from "vitest";
import { android, iPhone, openInApp, openLayer, visited } from "../../layer-for-tests";

test("links that open a window go through the layer, one a second", async () => {
  document.body.innerHTML = `<a target="_blank" href="http://a.com/"><b>a</b></a><a href="#here">c</a>`;
  const [inside, plain] = [document.querySelector("b")!, document.querySelectorAll("a")[1]!];
  // Must be set before the layer is made, which reads it during setup.
  window._ORVQ_HYBRID_AUTO_PUSH_WINDOW = true;
  const pushWindow = vi.fn();
  vi.stubGlobal("pushWindow", pushWindow);
  const orvq = openInApp("Orvq.pushWindow = pushWindow");
  await new Promise(orvq.ready);
  // The click lands on the element inside the link, so the handler has to find the link around it.
  // The second click falls within the same second and is dropped.
  inside.click();
  inside.click();
  plain.click();
  expect(pushWindow.mock.calls).toEqual([["http://a.com/", expect.any(Function), { nativeOpen: false }]]);
  expect(visited).toEqual([`${location.href.replace(/#.*/, "")}#here`]);
  // Answers in the app's place with an error, upon which the link opens in this window.
  pushWindow.mock.lastCall![1]({ errorCode: 1 });
  expect(visited[1]).toBe("http://a.com/");
  orvq.autoPushWindow.close();
});

test.each([
  ["Safari on iOS", iPhone, "http://a.com/", true],
  ["a browser", android, "http://a.com/", false],
])("in %s a link's new window is this one: %s", (_, userAgent, href, isTaken) => {
  document.body.innerHTML = `<a target="_blank" href="${href}">a</a>`;
  const { autoPushWindow } = openLayer(userAgent);
  autoPushWindow.open();
  const click = new MouseEvent("click", { bubbles: true, cancelable: true });
  const suppress = (event: Event) => event.preventDefault();
  // The window gets the event after the body, so the layer decides first, and the browser's own
  // navigation is then suppressed.
  addEventListener("click", suppress);
  document.querySelector("a")!.dispatchEvent(click);
  removeEventListener("click", suppress);
  autoPushWindow.close();
  expect(visited).toEqual(isTaken ? [href] : []);
});
