import { attempt } from "../../../shared/guarded";

let isHooked = false;

/** Makes `pushState` and `replaceState` fire the window event "historystatechange" when they change the URL. */
export function hookHistory() {
  if (isHooked) return;
  isHooked = true;
  for (const name of ["pushState", "replaceState"] as const) {
    const original = history[name];
    if (typeof original !== "function") continue;
    history[name] = (state, title, url) => {
      const before = location.href;
      const result = original.call(history, state, title, url);
      if (typeof url === "string" && url && url !== before) attempt(() => announceChange(before, url));
      return result;
    };
    // Routers look for this before they trust the history interface.
    history[name].toString = () => `${name}() { [native code] }`;
  }
}

function announceChange(before: string, after: string) {
  const [oldPath, oldFragment] = pathAndFragment(before);
  const [path, fragment] = pathAndFragment(after);
  if (path === oldPath && fragment === oldFragment) return;
  window.dispatchEvent(new CustomEvent("historystatechange", { detail: path === oldPath ? fragment : path }));
}

function pathAndFragment(url: string) {
  const [path = "", fragment = ""] = url.split("#");
  return [path.replace(/^(https?:)?\/\//, "").replace(/\?.*/, ""), fragment.replace(/^\//, "")];
}
