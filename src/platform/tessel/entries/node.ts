export { nodeModule as default } from "../node";
