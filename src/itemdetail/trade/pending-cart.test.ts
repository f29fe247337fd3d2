/*
 * Checks when a kept cart request is handed out again and when it is withheld.
 */
import { afterEach, expect, test, vi } from "vitest";
import { keepPendingCart, takePendingCart } from "./pending-cart";

afterEach(() => void vi.useRealTimers());

test("a cart that waits for a sign-in goes to the page of its own item, and there once, and not for long", () => {
  const data = { itemId: "8", quantity: "2" };
  keepPendingCart(data);
  expect([takePendingCart(8), takePendingCart(8)]).toEqual([data, undefined]);
  keepPendingCart(data);
  expect(takePendingCart(7)).toBeUndefined();
  // An age of exactly ten minutes already counts as too old, since the comparison is strict.
  vi.useFakeTimers();
  keepPendingCart(data);
  vi.advanceTimersByTime(10 * 60_000);
  expect(takePendingCart(8)).toBeUndefined();
});
