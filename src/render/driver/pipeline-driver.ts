import { inNativeEngine } from "../../shared/runtime";
import { nativeDriver } from "./native-driver";
import { webDriver } from "./web-driver";

const hasDocument = typeof document !== "undefined";

/** What channel pages put between their components and the document; servers have none. */
export const driver = (
  inNativeEngine ? nativeDriver : hasDocument ? webDriver : undefined
) as typeof webDriver;

export default driver;
