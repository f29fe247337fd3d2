// The server's copy of the component layer. The renderer is in the same bundle, so that both have one preact.
import { options } from "preact";

export { renderToString } from "preact-render-to-string";
export * from "../src/platform/components";

Object.assign(options, { errorBoundaries: true });
