import { h } from "../../../src/platform/components";
import { onePiece, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./brand-wall.css";

export default function BrandWall({ data: { items } }: ModuleProps<"@orvq/pmod-brand-wall">) {
  return (
    <div className="brands">
      {items.map(({ name, offer, picture, link }, at) => (
        <TrackedLink key={name} className="brand" href={link} module="brand" id={name} position={at + 1}>
          <img src={picture} alt="" loading="lazy" />
          <h3>{name}</h3>
          <p>{offer}</p>
        </TrackedLink>
      ))}
    </div>
  );
}
BrandWall.getModuleRows = onePiece;
BrandWall.getModuleRowHeight = ({ items }: { items: unknown[] }) => Math.ceil(items.length / 3) * 270;
