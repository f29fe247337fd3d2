// A module of its own: most pages scroll as a whole.
export type { ScrollEvent } from "../contracts/floors";
export { Cell, Header, RecyclerView } from "./recycler-view";
export { ScrollView, type ScrollViewProps } from "./scroll-view";
