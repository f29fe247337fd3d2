/*
 * Checks that the native engine's analytics receive a record as positional arguments, or as one
 * object when a keyboard module is present.
 */
import { expect, test, vi } from "vitest";

test("in the native engine its own analytics take the record, in two forms", async () => {
  const engine: Record<string, any> = { gavello: { commitEvent: vi.fn() } };
  Object.assign(window, {
    callNative() {},
    __natyx_options__: { natyx: { config: { container: "rotemba" } } },
    __natyx_require__(name: string) {
      const module = engine[name.replace("@natyx-module/", "")];
      if (!module) throw new Error(`no module ${name}`);
      return module;
    },
  });
  // Imported only now, because the runtime checks are constants that must find the globals set
  // above.
  const { report } = await import("./module");
  const { commitEvent } = engine.gavello;

  report({ message: "x" });
  const record = expect.objectContaining({ native: 1, message: "x", isInRotemba: 0 });
  expect(commitEvent).toHaveBeenCalledWith(location.href, "19999", "/faultline.3", "", "", record);

  // The step looks this module up for each record, so adding it between reports is enough.
  engine.keyboard = { hideKeyboard() {} };
  report({ message: "x" });
  const inApp = expect.objectContaining({ isInRotemba: "natyx" });
  expect(commitEvent.mock.lastCall![0]).toMatchObject({ eventId: "19999", param: inApp, params: inApp });

  // The lookup now throws, which must not reach the caller.
  delete engine.gavello;
  vi.spyOn(console, "warn").mockImplementation(() => {});
  expect(() => report({})).not.toThrow();
});
