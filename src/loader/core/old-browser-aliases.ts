/**
 * The light DOM library needs a browser of today; in old ones the full library answers in its place. Entries of
 * the light one by their names.
 */
export const oldBrowserAliases: Record<string, string> = {};

for (const entry of "event,form,fx,fx_methods,gesture,ie,selector,stack,touch,index".split(",")) {
  oldBrowserAliases[`mui/light-dom/${entry}`] = "mui/dom/index";
}
