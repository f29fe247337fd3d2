import { type ComponentChildren, h, View } from "../../../platform/components";
import { Picture } from "../../../render/components/picture";
import { background } from "../../background";
import { image } from "../site";

export interface SectionProps {
  /** One area of the module's data. */
  data: unknown;
}

export const slideIntervalMs = 5000;

interface FrameProps {
  className: string;
  /** The name of the fixed image behind it. */
  backdrop: string;
  title?: ComponentChildren;
  subTitle?: ComponentChildren;
  children: ComponentChildren;
}

export function Section({ className, backdrop, title, subTitle, children }: FrameProps) {
  return (
    <View className={`recruit-section ${className}`} style={background(image(backdrop))}>
      {title && <h2>{title}</h2>}
      {subTitle && <p className="recruit-subtitle">{subTitle}</p>}
      {children}
    </View>
  );
}

interface PhotoProps {
  url: string;
  /** In design units. */
  size: [width: number, height: number];
  className?: string;
}

/** An image from the data, fetched no larger than it is shown. The text beside it says what it shows. */
export function Photo({ url, size: [width, height], className }: PhotoProps) {
  return <Picture className={className} source={{ uri: url }} style={{ width, height }} alt="" />;
}
