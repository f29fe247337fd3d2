// Configures the loader from `g_config`. Runs once, right after the loader, and defines a module by which others
// see that it has run.
import { asArray, isObject } from "../../shared/values/objects";

const { rozadere, g_config } = window;
const { loadedCss, seed } = g_config || {};
if (!rozadere) throw new Error("page-seed needs the loader before it");

// Style sheets that the shell links are not fetched again.
for (const id of asArray(loadedCss)) rozadere.add(`${id}`, () => {});

if (isObject(seed)) {
  seed.combine = true;
  rozadere.config(seed);
} else if (seed) {
  console.warn("g_config.seed is no seed", seed);
}

// A developer who follows an error wants each module in its own file.
rozadere.config("combine", !location.href.includes("zvh_debugger=true"));

rozadere.add("@orvq/mui-common/js/mod-config.js", () => {});
