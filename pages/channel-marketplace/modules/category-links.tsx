/*
 * Renders the links to the categories as a single row, each with its picture and name and a
 * position in the log counted from 1.
 */
import { h } from "../../../src/platform/components";
import { singleRow, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./category-links.css";

/**
 * A name is both the element's key and the logged id, so it has to be unique among the items.
 */
export default function CategoryLinks({ data: { items } }: ModuleProps<"@orvq/pmod-category-links">) {
  return (
    <nav className="panel categories">
      {items.map(({ name, image, link }, index) => (
        <TrackedLink
          key={name}
          className="category"
          href={link}
          module="category"
          id={name}
          position={index + 1}
        >
          <img src={image} alt="" />
          <span>{name}</span>
        </TrackedLink>
      ))}
    </nav>
  );
}
CategoryLinks.getModuleRows = singleRow;
CategoryLinks.getModuleRowHeight = 360;
