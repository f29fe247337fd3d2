import { h } from "../../../src/platform/components";
import { onePiece, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./category-links.css";

export default function CategoryLinks({ data: { items } }: ModuleProps<"@orvq/pmod-category-links">) {
  return (
    <nav className="panel categories">
      {items.map(({ name, picture, link }, at) => (
        <TrackedLink
          key={name}
          className="category"
          href={link}
          module="category"
          id={name}
          position={at + 1}
        >
          <img src={picture} alt="" />
          <span>{name}</span>
        </TrackedLink>
      ))}
    </nav>
  );
}
CategoryLinks.getModuleRows = onePiece;
CategoryLinks.getModuleRowHeight = 360;
