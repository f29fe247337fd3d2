import { h } from "preact";
import type { ViewProps } from "./view";

export interface ImageProps extends ViewProps {
  source?: { uri?: string };
  /** How the picture fills its box: "cover", "contain", "stretch". */
  resizeMode?: string;
  onLoad?(event: Event): unknown;
  onError?(event: Event): unknown;
}

export function Image({ source, resizeMode, style, ...props }: ImageProps) {
  const fit = resizeMode && { objectFit: resizeMode === "stretch" ? "fill" : resizeMode };
  return h("img", { ...props, style: { ...style, ...fit }, src: source?.uri } as object);
}
