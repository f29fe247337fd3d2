/*
 * Shows the campaign's large picture with title and subtitle, all of it one tracked link. The
 * image asks for high priority, and its width and height let the browser reserve the space before
 * it arrives.
 */
import { h } from "../../../src/platform/components";
import { singleRow, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./hero-picture.css";

export default function HeroPicture({ data: { hero } }: ModuleProps<"@orvq/pmod-hero-picture">) {
  const { image, title, subtitle, link } = hero;
  return (
    <TrackedLink className="hero" href={link} module="hero" id={title} position={1}>
      <img src={image.src} width={image.width} height={image.height} alt="" fetchpriority="high" />
      <div className="hero-text">
        <h1>{title}</h1>
        <p>{subtitle}</p>
      </div>
    </TrackedLink>
  );
}
HeroPicture.getModuleRows = singleRow;
HeroPicture.getModuleRowHeight = 560;
