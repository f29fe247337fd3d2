import { expect, test } from "vitest";
import { installHybrid } from "../install";
import { openLayer } from "../layer-for-tests";

test("registrations fill gaps, also within families, and leave the rest", () => {
  const orvq = openLayer();
  const { play } = orvq.audio;
  orvq.reg(() => ({ audio: { play: "new", record: "new" }, toast: { new: true } }));
  orvq.reg("mine.deep", (layer) => layer.version);
  expect([orvq.audio.play, orvq._resolvePath("audio.record"), orvq._resolvePath("mine")]).toEqual([
    play,
    "new",
    { deep: "4.0.53" },
  ]);
  expect(orvq.toast).toBeInstanceOf(Function);
});

test("proxies stack, and keep the operation and its properties", () => {
  const orvq = openLayer();
  const counter = {
    start: 10,
    add(this: { start: number }, ...numbers: number[]) {
      return numbers.reduce((sum, number) => sum + number, this.start);
    },
  };
  orvq.reg("counter", () => Object.assign(counter, { add: Object.assign(counter.add, { unit: "cm" }) }));
  orvq.regProxy("counter.add", (args) => [...args, 100]);
  orvq.regProxy("counter.add", ([first]) => [Number(first) * 2]);
  orvq.regProxy("counter.missing", (args) => args);
  const proxied = orvq._resolvePath("counter") as Record<
    "add" | "_ori_add" | "_ori_add_",
    typeof counter.add
  > &
    typeof counter;
  expect([proxied.add(1, 5), orvq._resolvePath("counter.add.unit")]).toEqual([112, "cm"]);
  expect(proxied._ori_add(1)).toBe(11);
  expect(proxied._ori_add_(1)).toBe(111);
});

test("paths are read and written", () => {
  const { _resolvePath, _versionCompare } = openLayer();
  const root = { a: { b: 1 }, c: "text", d: null };
  expect(_resolvePath("a.b", root)).toBe(1);
  expect(_resolvePath("d.e.f", root)).toBe(null);
  expect(_resolvePath("a.b", root, 2, true)).toBe(1);
  expect(_resolvePath("c.e", root, 3)).toBe(3);
  expect(root).toEqual({ a: { b: 1 }, c: { e: 3 }, d: null });
  expect([_versionCompare("1.2", "1.2.0"), _versionCompare("1.10", "1.9")]).toEqual([0, 1]);
});

test("a second copy leaves the first one in place", () => {
  const orvq = openLayer();
  const { toast } = orvq;
  expect(installHybrid()).toBe(orvq);
  expect(orvq.toast).toBe(toast);
});
