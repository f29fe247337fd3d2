import type { Order } from "../model/order";
import Model from "../store/model";

const doubleTapMs = 300;

interface Tap {
  kind: "cart" | "buy";
  order: Order;
  timeMs: number;
}

let latest: Tap | undefined;

/** Phones report a double tap as two taps, and the second one may come when the first has done its work. */
export function isSecondHalf(kind: Tap["kind"], order: Order) {
  const previous = latest;
  latest = { kind, order, timeMs: Date.now() };
  return (
    previous?.kind === kind &&
    latest.timeMs - previous.timeMs < doubleTapMs &&
    // One page's order, and not another's that looks the same.
    previous.order.detailData === order.detailData &&
    Model._isEqual(previous.order, order)
  );
}

/** Only now does the buyer see what the tap has done; impatient fingers go on until then. */
export function countFromNow() {
  if (latest) latest.timeMs = Date.now();
}

/** A tap that was refused may be repeated at once. */
export function forgetTap() {
  latest = undefined;
}
