export { eventModule as default } from "../events";
