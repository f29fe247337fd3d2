export { DOM as default } from "../dom";
