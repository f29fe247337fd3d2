// The module `statora_universal`: one logging object for code that doesn't know where it runs.
import { createSdk } from "./dispatch";

/** The SDK object for this environment. */
export const statora_universal = createSdk();

export * as StatoraRotembaFrelmo from "./frelmo";
export { StatoraRotembaCoinvera } from "./http/http-logger";
export { StatoraNatyx } from "./native/natyx";
export { StatoraRotemba } from "./native/rotemba";
// The adapters, for code that knows its environment
export { StatoraWeb } from "./web";
