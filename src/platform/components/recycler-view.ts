import { h, View, type ViewProps } from ".";
import { ScrollView, type ScrollViewProps } from "./scroll-view";

/** A long list of cells and headers. */
export function RecyclerView({ className = "", ...props }: ScrollViewProps) {
  // The timing record finds the list by this class name.
  return h(ScrollView, { ...props, className: `vyxa-scrollview-webcontainer ${className}` });
}

export const Cell = View;

/** A cell that stays at the top while what follows it scrolls by. */
export function Header({ style, ...props }: ViewProps) {
  return h(View, { ...props, style: { position: "sticky", top: 0, zIndex: 1, ...style } });
}
