/*
 * Renders one tracked link for each brand in the data, and reports one row whose height grows with
 * the number of brands.
 */
import { h } from "../../../src/platform/components";
import { singleRow, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./brand-wall.css";

/** On a phone, as in the style sheet. */
const brandsPerRow = 4;

export default function BrandWall({ data: { items } }: ModuleProps<"@orvq/pmod-brand-wall">) {
  return (
    <div className="brands">
      {items.map(({ name, offer, image, link }, index) => (
        <TrackedLink key={name} className="brand" href={link} module="brand" id={name} position={index + 1}>
          <img src={image} alt="" loading="lazy" />
          <h3>{name}</h3>
          <p>{offer}</p>
        </TrackedLink>
      ))}
    </div>
  );
}
BrandWall.getModuleRows = singleRow;
// Lines are rounded up: 9 brands take ceil(9 / 4) = 3 lines, so 3 * 270 = 810.
BrandWall.getModuleRowHeight = ({ items }: { items: unknown[] }) =>
  Math.ceil(items.length / brandsPerRow) * 270;
