// A fake of the outside services' scripts: it reports its own load, and each command of the page's list for it.
(() => {
  const { origin, pathname } = new URL(document.currentScript.src);
  const note = (...command) => navigator.sendBeacon(`${origin}/calls`, JSON.stringify({ command }));
  note("loaded");
  const list = { "/hm.js": window._hmt, "/conversion.js": window._agl }[pathname];
  if (!list) return;
  list.push = (command) => note(...command);
  list.splice(0).forEach(list.push);
})();
