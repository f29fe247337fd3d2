export { FloorTitle, FloorTitle as default } from "./floor-title";
