// Tells the loader what the page knows of its modules. Runs once, right after the loader, and leaves a module
// behind by which others see that it has run.
const { rozadere, g_config } = window as any;
const { loadedCss, seed } = g_config || {};

// Style sheets that stand in the page's head are not fetched again.
if (Array.isArray(loadedCss)) for (const id of loadedCss) rozadere.add(id, () => {});

if (seed === Object(seed)) {
  seed.combine = true;
  rozadere.config(seed);
} else if (seed) {
  console.warn("g_config.seed is no seed", seed);
}

// A developer who follows an error wants each module in its own file.
rozadere.config("combine", !location.href.includes("zvh_debugger=true"));

rozadere.add("@orvq/mui-common/js/mod-config.js", () => {});
