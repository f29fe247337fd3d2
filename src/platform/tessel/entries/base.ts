export { Base as default } from "../small-modules";
