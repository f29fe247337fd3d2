import { afterEach, expect, test, vi } from "vitest";
import { keepForReturn, takeOnReturn } from "./sign-in-return";

afterEach(() => void vi.useRealTimers());

test("a cart that waits for a sign-in goes to the page of its own item, and there once, and not for long", () => {
  const data = { itemId: "8", quantity: "2" };
  const take = (itemId = 8) => takeOnReturn("cart", itemId);
  keepForReturn("cart", data);
  expect([take(), take()]).toEqual([data, undefined]);
  keepForReturn("cart", data);
  expect(take(7)).toBeUndefined();
  vi.useFakeTimers();
  keepForReturn("cart", data);
  vi.advanceTimersByTime(10 * 60_000);
  expect(take()).toBeUndefined();
});
