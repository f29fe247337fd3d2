export { IO as default } from "../io";
