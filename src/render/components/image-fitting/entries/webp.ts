export { isWebp } from "..";
