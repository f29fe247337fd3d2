/*
 * Asks the cart's host for a count by JSONP and passes on only a number of zero or more; a failure
 * or another kind of answer is dropped.
 */
import { requestJsonp } from "../../../src/shared/network/jsonp";
import { mallCartHosts } from "../../../src/shared/settings/mall";

const callbackName = "_cartCountCallback";
const timeoutMs = 10_000;

/** Without a response the cart's link stays as it is. */
export function fetchCartCount(onCount: (count: number) => void) {
  const url = `//${mallCartHosts[0]}/top_cart_quantity.htm?callback=${callbackName}&t=${Date.now()}`;
  requestJsonp(url, callbackName, { timeoutMs }).then(
    (count) => typeof count === "number" && count >= 0 && onCount(count),
    () => {},
  );
}
