// A module of its own: most pages scroll as a whole.
export { Cell, Header, RecyclerView } from "./recycler-view";
export { type ScrollEvent, ScrollView, type ScrollViewProps } from "./scroll-view";
