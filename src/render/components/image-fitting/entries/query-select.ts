export { attr, contains, get, parent } from "../element-helpers";
