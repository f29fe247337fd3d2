import type { BillLine, Purchase } from "./purchase.ts";

export interface Order extends Purchase {
  nick: string;
  address: string;
  bill: BillLine[];
  installment?: { count: number; ratio: number };
}

/** The orders that have been placed, by their numbers. */
export class Orders extends Map<string, Order> {}

/** Claimed and not yet used. Each entry is "nick itemId". */
export class Coupons extends Set<string> {}
