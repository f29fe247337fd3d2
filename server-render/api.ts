// All that a server needs to send pages with their first screen.
export { compileLayer, deviceOf, documentHeaders, FirstScreens } from "./first-screens.ts";
export type { BuiltFiles } from "./module-files.ts";
export { renderedPages } from "./pages.ts";
