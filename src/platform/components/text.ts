import { h } from "preact";
import type { ViewProps } from "./view";

export interface TextProps extends ViewProps {
  /** What doesn't fit into them ends in an ellipsis. */
  numberOfLines?: number;
}

export function Text({ numberOfLines, style, ...props }: TextProps) {
  const cut = numberOfLines && {
    display: "-webkit-box",
    overflow: "hidden",
    WebkitBoxOrient: "vertical",
    WebkitLineClamp: numberOfLines,
  };
  return h("span", { ...props, style: { ...cut, ...style } } as object);
}
