/*
 * Renders the coupons as one row of tracked links, each with its amount, condition and scope. The
 * coupon's id is both the element's key and what the log records name.
 */
import { h } from "../../../src/platform/components";
import { singleRow, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./coupon-strip.css";

export default function CouponStrip({ data: { items } }: ModuleProps<"@orvq/pmod-coupon-strip">) {
  // CSS gets the number of coupons as the custom property `--count`, so the layout can depend on
  // it.
  return (
    <div className="strip coupons" style={{ "--count": `${items.length}` }}>
      {items.map(({ couponId, amount, condition, scope, link }, index) => (
        <TrackedLink
          key={couponId}
          className="coupon"
          href={link}
          module="coupon"
          id={couponId}
          position={index + 1}
        >
          <strong>
            <small>¥</small>
            {amount}
          </strong>
          <div>
            <p>{condition}</p>
            <small>{scope}</small>
          </div>
          <b>领取</b>
        </TrackedLink>
      ))}
    </div>
  );
}
CouponStrip.getModuleRows = singleRow;
CouponStrip.getModuleRowHeight = 190;
