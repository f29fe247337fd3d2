/**
 * Stands right behind the screen. Where that was made for another device than this one, it is taken away, and the
 * page renders itself. A tap on a button is kept until there is code to answer it: of several on one button only the
 * last, in its place among those on others. Links work without.
 */
export default function guardScreen(device: string) {
  const root = document.getElementById("root")!;
  if ((window.__detectedDevice || device) !== device) {
    (root.querySelector(".client-ssr-page") || root).textContent = "";
    return;
  }
  window.__ssrType = "docSsr";
  window.__earlyTaps = [];
  addEventListener("click", ({ target, defaultPrevented }) => {
    const button =
      target instanceof Element && target.closest<HTMLElement>("button,[role=button],[role=tab]");
    if (!button || !window.__earlyTaps || defaultPrevented) return;
    window.__earlyTaps = [...window.__earlyTaps.filter((other) => other !== button), button];
  });
}
