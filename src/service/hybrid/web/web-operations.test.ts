import { expect, test, vi } from "vitest";
import { missing, openLayer, resultOf } from "../layer-for-tests";

/** A browser feature as this test needs it; nothing for a browser without it. */
function feature(owner: object, name: string, value?: unknown) {
  const own = Object.getOwnPropertyDescriptor(owner, name);
  Object.defineProperty(owner, name, { value, configurable: true, writable: true });
  return () => (own ? Object.defineProperty(owner, name, own) : Reflect.deleteProperty(owner, name));
}

test("a toast shows its text as text for a second", () => {
  vi.useFakeTimers();
  const onResult = vi.fn();
  openLayer().toast("<b>saved</b>", onResult);
  const box = document.querySelector<HTMLElement>(".hybrid-toast")!;
  expect(box.textContent).toBe("<b>saved</b>");
  vi.advanceTimersByTime(999);
  expect([box.isConnected, onResult.mock.calls]).toEqual([true, []]);
  vi.advanceTimersByTime(1);
  expect([box.isConnected, onResult.mock.calls]).toEqual([false, [[{}]]]);
});

test("a position has coordinates, or is a failure", async () => {
  const found: unknown[] = [{ coords: { latitude: 1 } }, {}];
  const clearWatch = vi.fn();
  const ask = vi.fn((succeed, fail) => {
    if (found.length) succeed(found.shift());
    else fail({ message: "denied" });
    return 77;
  });
  const restore = feature(navigator, "geolocation", {
    getCurrentPosition: ask,
    watchPosition: ask,
    clearWatch,
  });
  const { geolocation } = openLayer();
  const read = () => new Promise((resolve) => geolocation.getCurrentPosition(undefined, resolve));
  expect([await read(), await read(), await read()]).toEqual([
    { coords: { latitude: 1 } },
    { errorCode: 3, errorMessage: "获取gps错误" },
    { errorCode: 3, errorMessage: "denied" },
  ]);
  geolocation.clearWatch(geolocation.watchPosition({ timeout: 5 }));
  expect(ask.mock.calls.map((args: unknown[]) => args[2])).toEqual([
    ...[{ timeout: 1000 }, { timeout: 1000 }, { timeout: 1000 }, { timeout: 5 }],
  ]);
  expect(clearWatch).toHaveBeenCalledWith(77);
  restore();
});

test("the kind of connection is reported, now and when it changes", () => {
  const connection = Object.assign(new EventTarget(), { type: "wifi" });
  const restore = feature(navigator, "connection", connection);
  const { network } = openLayer();
  const onResult = vi.fn();
  network.getType(onResult);
  const id = network.watch(onResult);
  connection.type = "none";
  connection.dispatchEvent(new Event("typechange"));
  network.clearWatch(id);
  connection.dispatchEvent(new Event("typechange"));
  expect(onResult.mock.calls.map(([{ type, isWifi, isOnline }]) => [type, isWifi, isOnline])).toEqual([
    ["wifi", true, true],
    ["none", false, false],
  ]);
  restore();
});

test("an operation that the browser lacks calls back once, with an error", () => {
  vi.stubGlobal("DeviceMotionEvent", undefined);
  vi.stubGlobal("DeviceOrientationEvent", undefined);
  const restore = [
    feature(navigator, "geolocation"),
    feature(navigator, "connection"),
    feature(Navigator.prototype, "vibrate"),
  ];
  const orvq = openLayer();
  for (const [name, ...args] of [
    ["geolocation.watchPosition", {}],
    ["network.watch"],
    ["vibration.vibrate", 10],
    ["motion.watch", {}],
    ["orientation.watch", {}],
    ["shake.watch", {}],
    ["audio.pause", 12345],
    ["share", {}],
    ["call", "A.b", {}],
  ] as [string, ...unknown[]][]) {
    const onResult = vi.fn();
    const id = (orvq._resolvePath(name) as Function)(...args, onResult);
    expect([name, onResult.mock.calls]).toEqual([name, [[missing]]]);
    if (name.endsWith("watch")) expect(id).toBe(0);
  }
  for (const undo of restore) undo();
});

test("vibration takes a duration alone or among options", () => {
  const vibrate = vi.spyOn(navigator, "vibrate").mockReturnValue(true);
  const onResult = vi.fn();
  const { vibration } = openLayer();
  vibration.vibrate(20, onResult);
  vibration.vibrate({ duration: 30 });
  expect([vibrate.mock.calls, onResult.mock.calls]).toEqual([[[20], [30]], [[{}]]]);
});

test("sounds pause, resume and are forgotten", async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, "play").mockRejectedValue(new Error("not allowed"));
  const pause = vi.spyOn(HTMLMediaElement.prototype, "pause").mockReturnValue();
  const { audio } = openLayer();
  const soundId = Number((await resultOf((callback) => audio.play("data:,", callback))).soundId);
  for (const name of ["pause", "resume", "stop"] as const) {
    await expect(resultOf((callback) => audio[name](soundId, callback))).resolves.toEqual({});
  }
  expect([play.mock.calls.length, pause.mock.calls.length]).toEqual([2, 2]);
  await expect(resultOf((callback) => audio.resume(soundId, callback))).resolves.toEqual(missing);
});

test("the latest watch of the page's visibility counts", () => {
  const { visibility } = openLayer();
  const [first, second] = [vi.fn(), vi.fn()];
  const change = () => document.dispatchEvent(new Event("visibilitychange"));
  visibility.watch(first);
  visibility.watch(second);
  change();
  visibility.clearWatch();
  change();
  expect([first.mock.calls, second.mock.calls]).toEqual([[], [["visible"]]]);
});
