// All that a server needs to send pages with their first screen.
export { deviceOf, documentHeaders, FirstScreens } from "./first-screens.ts";
export { type BuiltFiles, compileLayer } from "./module-files.ts";
export { renderedPages } from "./pages.ts";
