/*
 * Exercises keeping and taking data around a sign-in, with a spied referrer as the page the
 * visitor comes from. A take empties the entry whatever it returns, so the data is kept anew
 * before each new condition.
 */
import { afterEach, expect, test, vi } from "vitest";
import { keepForReturn, takeOnReturn } from "./sign-in-return";

afterEach(() => void vi.useRealTimers());

const returnFrom = (referrer: string) => vi.spyOn(document, "referrer", "get").mockReturnValue(referrer);

test("a cart that waits for a sign-in goes to the page of its own item, and there once, and not for long", () => {
  const data = { itemId: "8", quantity: "2" };
  const take = (itemId = 8) => takeOnReturn("cart", itemId);
  returnFrom("https://login.lumeria.com/");
  keepForReturn("cart", data);
  expect([take(), take()]).toEqual([data, undefined]);
  keepForReturn("cart", data);
  expect(take(7)).toBeUndefined();
  // The fake clock starts before the data is kept, so that the entry's time and its later age come
  // from the same clock.
  vi.useFakeTimers();
  keepForReturn("cart", data);
  // Exactly 600,000 ms is already too old: the age must be below the limit.
  vi.advanceTimersByTime(10 * 60_000);
  expect(take()).toBeUndefined();
});

test.each([
  ["https://login.m.vendaro.com/login.htm", true],
  ["https://auth.coinvera.com/", true],
  [`${location.origin}/`, true],
  ["https://search.example.com/", false],
  ["https://www.lumeria.com/", false],
  ["", false],
])(
  "who comes from %j gets the cart that waits for a sign-in: %s; and the choice anyway",
  (referrer, isGiven) => {
    returnFrom(referrer);
    const given = (["cart", "choice"] as const).map((kind) => {
      keepForReturn(kind, { itemId: "8" });
      return !!takeOnReturn(kind, 8);
    });
    expect(given).toEqual([isGiven, true]);
  },
);
