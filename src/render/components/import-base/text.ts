/*
 * Renders the platform's text with a default colour, weight and size computed from a few short
 * props. The presets H1 to H7 and Price are the same component with other defaults, and a caller's
 * own props and style override both.
 */
import { h, Text as PlainText, type TextProps as PlainTextProps } from "../../../platform/components";
import { convertColor } from "./convert-color";

export interface TextProps extends PlainTextProps {
  /** In design units. */
  size?: string | number;
  /** A number, or its name: "medium". */
  weight?: string | number;
  /** Digits of one width, so that prices line up. */
  price?: boolean;
}

const weights: Record<string, number> = {
  ultralight: 100,
  thin: 200,
  light: 300,
  normal: 400,
  regular: 400,
  medium: 500,
  semibold: 600,
  bold: 700,
};

/** Text in the cross-border site's colour and scale. */
export function Text({ size, weight = "normal", price, style, ...props }: TextProps) {
  // A weight without a name in the table passes through, as "600" does. A size of "46" becomes the
  // number 46, while "3em" is not a number and stays a string; without a size, no fontSize is set.
  const ownStyle = {
    color: convertColor("#111", "text"),
    fontWeight: weights[weight] ?? weight,
    ...(size ? { fontSize: Number(size) || size } : {}),
    ...(price && { fontVariantNumeric: "tabular-nums" }),
  };
  return h(PlainText, { ...props, style: { ...ownStyle, ...style } });
}

/**
 * An explicit undefined also overrides a default: H1 with weight undefined falls back to "normal",
 * not "medium".
 */
const preset = (defaults: TextProps) => (props: TextProps) => h(Text, { ...defaults, ...props });

Text.H1 = preset({ size: "46", weight: "medium" });
Text.H2 = preset({ size: "36", weight: "medium" });
Text.H3 = preset({ size: "32", weight: "medium" });
Text.H4 = preset({ size: "28", weight: "medium" });
Text.H5 = preset({ size: "26", weight: "regular" });
Text.H6 = preset({ size: "24", weight: "regular" });
Text.H7 = preset({ size: "20", weight: "regular" });
Text.Price = preset({ size: "24", weight: "600", price: true });

export default Text;
