/*
 * Renders one item of goods as a tracked link that logs exposures as well as clicks. The shape
 * decides what appears beside the image, title and price, and is also part of the class name for
 * the style sheets.
 */
import { h } from "../../../src/platform/components";
import type { Goods } from "../../shared/module-data";
import { Price } from "./price";
import { TrackedLink } from "./tracked-link";

interface Props {
  goods: Goods;
  /**
   * Goes into the log records, so that the same goods can be told apart by where they were shown.
   */
  module: string;
  /**
   * Counted from 1. A module that is cut into rows has to include the rows before.
   */
  position: number;
  /** "tall": the image above its text; "wide": beside it; "small": image, name and price. */
  shape?: "tall" | "wide" | "small";
  /** Shown over the image's corner. */
  badge?: string;
  /** Replaces the detail line. */
  reason?: string;
}

export function GoodsCard({ goods, module, position, shape = "tall", badge, reason }: Props) {
  const { itemId, link, title, detail, price, listPrice, sold } = goods;
  // The service sends null for what it doesn't know.
  const labels = goods.labels ?? [];
  // Drops the detail line, the labels, the list price and the number sold.
  const isSmall = shape === "small";
  return (
    <TrackedLink
      href={link}
      className={`goods goods-${shape}`}
      module={module}
      id={itemId}
      position={position}
      tracksExposure
    >
      <GoodsImage src={goods.image} badge={badge} />
      <div className="goods-text">
        <h3>{title}</h3>
        {!isSmall && <p className={reason ? "goods-reason" : "goods-detail"}>{reason ?? detail}</p>}
        {!isSmall && labels.length > 0 && (
          <ul className="labels">
            {labels.map((label) => (
              <li key={label}>{label}</li>
            ))}
          </ul>
        )}
        <div className="goods-foot">
          <Price price={price} listPrice={isSmall ? undefined : listPrice} />
          {!isSmall && <span className="sold">{sold}</span>}
          {shape === "wide" && <b className="buy">去抢购</b>}
        </div>
      </div>
    </TrackedLink>
  );
}

/**
 * The badge's text also becomes a class: "1" gets `badge-1`, so a rank can have its own style.
 * Without a badge there is no element.
 */
function GoodsImage({ src, badge }: { src: string; badge?: string }) {
  return (
    <div className="goods-image">
      <img src={src} alt="" loading="lazy" decoding="async" />
      {badge && <b className={`badge badge-${badge}`}>{badge}</b>}
    </div>
  );
}
