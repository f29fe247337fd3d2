/*
 * Wraps one shared goods card for the card flow and adds the module's layout fields.
 */
import { h } from "../../../src/platform/components";
import { GoodsCard, singleRow } from "../../channel-marketplace/parts";
import type { ModuleProps } from "../data-types";
import "./goods-card.css";

/**
 * The index counts from 0 and the card's position from 1: floorIndex 0 gives position 1.
 */
export default function FlowCard({ data, floorIndex }: ModuleProps<"@orvq/pmod-goods-card">) {
  return (
    <div className="flow-card">
      <GoodsCard goods={data.goods} module="card" position={floorIndex + 1} />
    </div>
  );
}
FlowCard.modulePosition = "cardFlow";
FlowCard.moduleHeight = 620;
FlowCard.getModuleRows = singleRow;
