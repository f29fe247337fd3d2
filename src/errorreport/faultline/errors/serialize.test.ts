import { expect, test } from "vitest";
import { errorKeys, serialize } from "./serialize";

const circular: any = { a: 1 };
circular.self = circular;

test.each([
  ["text", "text"],
  [["a", { b: [1] }, 3], 'a,{"b":[1]},3'],
  [{}, '"__Empty_Object__"'],
  [{ inner: {}, date: new Date(0) }, '{"inner":"__Empty_Object__","date":"1970-01-01T00:00:00.000Z"}'],
  [circular, '{"a":1,"self":"__Circular_Reference_Object__"}'],
  [Object.create({ code: 7, other: 8 }), '{"code":7}'],
  [/x/, "/x/"],
  [false, "false"],
])("%o is written as %s", (value, text) => {
  expect(serialize(value, errorKeys)).toBe(text);
});

test("what was read before a member failed is kept", () => {
  const fail = () => {
    throw new Error("not to be read");
  };
  expect(serialize(Object.defineProperty({ a: 1 }, "b", { get: fail }))).toBe('{"a":1}');
});
