export { Anim as default } from "../small-modules";
