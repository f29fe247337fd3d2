import { h } from "../../../src/platform/components";
import { onePiece, TrackedLink } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./hero-picture.css";

export default function HeroPicture({ data: { hero } }: ModuleProps<"@orvq/pmod-hero-picture">) {
  const { picture, title, subtitle, link } = hero;
  return (
    <TrackedLink className="hero" href={link} module="hero" id={title} position={1}>
      <img src={picture.src} width={picture.width} height={picture.height} alt="" fetchpriority="high" />
      <div className="hero-words">
        <h1>{title}</h1>
        <p>{subtitle}</p>
      </div>
    </TrackedLink>
  );
}
HeroPicture.getModuleRows = onePiece;
HeroPicture.getModuleRowHeight = 560;
