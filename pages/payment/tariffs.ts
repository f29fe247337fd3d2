/**
 * Holds the payment site's tariffs and the arithmetic on them. Amounts are kept in cents and
 * turned into yuan only for display.
 */
export interface Tariff {
  id: string;
  name: string;
  /** The fee in thousandths of the amount. */
  perMille: number;
  minFeeCents: number;
  arrival: string;
}

/**
 * The calculator looks tariffs up by position, so its options must be built from this same order.
 */
export const tariffs: Tariff[] = [
  { id: "withdraw", name: "提现到银行卡", perMille: 1, minFeeCents: 10, arrival: "2 小时内" },
  { id: "transfer", name: "转账给好友", perMille: 0, minFeeCents: 0, arrival: "即时" },
  { id: "merchant", name: "商家收款", perMille: 6, minFeeCents: 1, arrival: "次日" },
  { id: "abroad", name: "跨境汇款", perMille: 8, minFeeCents: 2000, arrival: "1–3 个工作日" },
];

/**
 * Withdrawing ¥1000 costs 100000 × 1 / 1000 = 100 cents; for ¥50 the share is 5 cents, so the
 * minimum of 10 applies.
 */
export const feeCents = ({ perMille, minFeeCents }: Tariff, amountCents: number) =>
  Math.max(minFeeCents, Math.round((amountCents * perMille) / 1000));

export const asYuan = (cents: number) => `¥${(cents / 100).toFixed(2)}`;
