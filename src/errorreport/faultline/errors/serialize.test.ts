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
  [{ a: undefined, b: Symbol("b"), c: { toJSON() {} } }, '{"c":{}}'],
  [{ a: { b: circular }, c: 1 }, '{"a":"__Circular_Reference_Object__","c":1}'],
])("%o is written as %s", (value, text) => {
  expect(serialize(value, errorKeys)).toBe(text);
});

test("what was read before a member failed is kept", () => {
  const fail = () => {
    throw new Error("not to be read");
  };
  expect(serialize(Object.defineProperty({ a: 1 }, "b", { get: fail }))).toBe('{"a":1}');
});

test("objects that hide behind `toJSON` how they refer to each other are copied once", () => {
  const [cart, shop, buyer] = ["cart", "shop", "buyer"].map((name) => ({ name, toJSON: () => name }));
  Object.assign(cart!, { shop, buyer });
  Object.assign(shop!, { cart, buyer });
  Object.assign(buyer!, { cart, shop });
  const end = '"__Circular_Reference_Object__"';
  expect(serialize({ cart, status: 500 })).toBe(
    `{"cart":{"name":"cart","shop":{"name":"shop","cart":${end},"buyer":{"name":"buyer","cart":${end},"shop":${end}}},` +
      `"buyer":{"name":"buyer","cart":${end},"shop":{"name":"shop","cart":${end},"buyer":${end}}}},"status":500}`,
  );
});

test("what `toJSON` makes endless is written all the same", () => {
  const friends: object[] = [];
  for (let name = 0; name < 30; name++) {
    friends.push({ name, friends, toJSON: () => ({ name, friends: friends.map((friend) => ({ friend })) }) });
  }
  const error = Object.assign(new Error("refused"), { friends, friend: friends[0], status: 500 });
  expect(serialize(error, errorKeys)).toMatch(
    /"message":"refused","friends":"__Circular_Reference_Object__","friend":"__Circular_Reference_Object__","status":500/,
  );
  expect(serialize(friends).length).toBeLessThan(100_000);
});

test.each([
  ["a list of billions of places", new Array(4e9)],
  [
    "a list that its iterator makes endless",
    Object.assign([1], {
      *[Symbol.iterator]() {
        while (true) yield 1;
      },
    }),
  ],
  ["binary data", new Uint8Array(1e8)],
  [
    "an error with binary data",
    Object.assign(new Error("refused"), { response: { data: new Uint8Array(1e8) } }),
  ],
  ["a text", "x".repeat(1e7)],
])("%s is written in no time", (_, value) => {
  expect(serialize(value, errorKeys).length).toBeLessThan(60_000);
});
