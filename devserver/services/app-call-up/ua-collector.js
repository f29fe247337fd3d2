// Risk control's fingerprint of the browser. Like the real one, it takes a moment to have it.
(() => {
  const readyAt = Date.now() + 300;
  window.riskUA = { getUA: () => (Date.now() < readyAt ? "" : `wua-${screen.width}x${screen.height}`) };
})();
