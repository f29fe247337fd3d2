/*
 * Draws a picture as an img element, with the address taken from source and resizeMode turned into
 * CSS.
 */
import { h } from "preact";
import { hostElement, type ViewProps } from "./view";

export interface ImageProps extends ViewProps {
  source?: { uri?: string };
  /** How the image fills its box: "cover", "contain", "stretch". */
  resizeMode?: string;
  onLoad?(event: Event): unknown;
  onError?(event: Event): unknown;
}

export function Image({ source, resizeMode, style, ...props }: ImageProps) {
  // "stretch" is called "fill" in CSS; other modes pass through unchanged.
  const fit = resizeMode && { objectFit: resizeMode === "stretch" ? "fill" : resizeMode };
  return h(hostElement("img"), { ...props, style: { ...style, ...fit }, src: source?.uri });
}
