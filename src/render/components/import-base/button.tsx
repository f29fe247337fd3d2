import { h, type StyleRecord, View, type ViewProps } from "../../../platform/components";

export interface ButtonProps extends ViewProps {
  hasArrow?: boolean;
  arrowStyle?: StyleRecord;
}

/** Two sides of a square, turned to point right. */
const chevron = {
  width: 10,
  height: 10,
  borderStyle: "solid",
  borderWidth: "1px 1px 0 0",
  transform: "rotate(45deg)",
};

/** The label of a link, with an arrow behind it if need be. */
export function Button({ hasArrow, arrowStyle, style, children, ...props }: ButtonProps) {
  return (
    <View {...props} style={{ display: "flex", alignItems: "center", whiteSpace: "nowrap", ...style }}>
      {children}
      {hasArrow && <View style={{ ...chevron, ...arrowStyle }} />}
    </View>
  );
}

export default Button;
