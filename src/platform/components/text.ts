/*
 * Draws text in a span and, if asked, cuts it off after a number of lines.
 */
import { h } from "preact";
import { hostElement, type ViewProps } from "./view";

export interface TextProps extends ViewProps {
  /** Text that needs more lines ends in an ellipsis. */
  numberOfLines?: number;
}

export function Text({ numberOfLines, style, ...props }: TextProps) {
  // Without a number, or with 0, this spreads to nothing and the text isn't cut.
  const clamp = numberOfLines && {
    display: "-webkit-box",
    overflow: "hidden",
    WebkitBoxOrient: "vertical",
    WebkitLineClamp: numberOfLines,
  };
  return h(hostElement("span"), { ...props, style: { ...clamp, ...style } });
}
