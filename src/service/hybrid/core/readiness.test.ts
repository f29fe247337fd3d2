import { expect, test, vi } from "vitest";
import { missing, openLayer } from "../layer-for-tests";

test("operations become promises", async () => {
  const orvq = openLayer();
  await expect(orvq.promisify("setTitle")!("promised")).resolves.toEqual({});
  await expect(orvq.promisify("share")!({})).rejects.toEqual(missing);
  await expect(orvq.promisify("nothing.here")!()).rejects.toEqual({
    errorCode: 1,
    errorMessage: "Has No Such Api",
  });
  const double = orvq.promisify((value: number, callback: Function) => callback({ errorCode: 0, value }));
  await expect(double!(2)).resolves.toEqual({ errorCode: 0, value: 2 });
});

test("a call of an unknown name gets an error", () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const onResult = vi.fn();
  openLayer().callAfterReady("nothing.here", 1, onResult);
  expect(onResult).toHaveBeenCalledWith(missing);
  expect(console.warn).toHaveBeenCalledWith("Has No Api Named nothing.here");
});
