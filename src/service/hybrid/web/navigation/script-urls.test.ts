/*
 * Checks that a script URL is refused by `pushWindow`, by `app.open` and by the click handler for
 * links, while an app's scheme passes.
 */
import { expect, test, vi } from "vitest";
import { android, iPhone, openInApp, openLayer, resultOf, visited } from "../../layer-for-tests";

/**
 * Browsers drop the leading space and the tab and ignore case, so this is a "javascript:" URL that
 * a plain comparison would miss.
 */
const scriptUrl = " Java\tScript:void 0";

test("`pushWindow` follows app schemes and refuses scripts", async () => {
  const { pushWindow } = openLayer();
  await expect(resultOf((callback) => pushWindow(scriptUrl, callback))).resolves.toEqual({ errorCode: 3 });
  await expect(resultOf((callback) => pushWindow({ url: "foo://a" }, callback))).resolves.toEqual({});
  expect(visited).toEqual(["foo://a"]);
});

// The three user agents lead `app.open` to its three ways of opening.
test.each([
  ["an intent", android],
  ["a link", iPhone],
  ["a frame", "Mozilla/5.0"],
])("`app.open` puts no script into %s", (_, userAgent) => {
  const click = vi.spyOn(HTMLElement.prototype, "click");
  const onResult = vi.fn();
  openLayer(userAgent).app.open(scriptUrl, onResult);
  expect(onResult.mock.calls).toEqual([[{ errorCode: 3 }]]);
  // Each way would leave its own trace: an address, a clicked link or a frame.
  expect([visited, click.mock.calls, document.querySelector("iframe")]).toEqual([[], [], null]);
});

test("a link to a script is not passed to the app", async () => {
  document.body.innerHTML = `<a target="_blank" href="${scriptUrl}">a</a>`;
  const pushWindow = vi.fn();
  vi.stubGlobal("pushWindow", pushWindow);
  const orvq = openInApp("Orvq.pushWindow = pushWindow");
  await new Promise(orvq.ready);
  // Needs no `force`, since the layer runs in an app here.
  orvq.autoPushWindow.open();
  const click = new MouseEvent("click", { bubbles: true, cancelable: true });
  document.querySelector("a")!.dispatchEvent(click);
  orvq.autoPushWindow.close();
  // The click is prevented although nothing is pushed, so the browser doesn't run the script
  // either.
  expect([click.defaultPrevented, pushWindow.mock.calls]).toEqual([true, []]);
});
