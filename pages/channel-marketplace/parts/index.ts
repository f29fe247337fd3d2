import "./parts.css";

export { isWide } from "./device";
export { GoodsCard } from "./goods-card";
export { columns, GoodsGrid } from "./goods-grid";
export { singleRow } from "./module-props";
export { Price } from "./price";
export { TrackedLink } from "./tracked-link";
