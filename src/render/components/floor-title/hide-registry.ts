// Which modules' titles must stay hidden. A module says so when its content turns out empty, which can be
// before its title is on the page.

const hiddenModuleIds = new Set<string>();
const hideCallbacks = new Map<string, () => void>();

/** Calls `hide` when the module's title has to go, now or later. Returns the function that unregisters it. */
export function registerTitle(moduleId: string, hide: () => void) {
  hideCallbacks.set(moduleId, hide);
  if (hiddenModuleIds.has(moduleId)) hide();
  return () => {
    if (hideCallbacks.get(moduleId) === hide) hideCallbacks.delete(moduleId);
  };
}

export function listenForHiddenTitles() {
  window.addEventListener("hideFloorTitle", ({ detail }) => {
    if (!detail?.moduleId) return;
    const moduleId = String(detail.moduleId);
    if (hiddenModuleIds.has(moduleId)) return;
    hiddenModuleIds.add(moduleId);
    hideCallbacks.get(moduleId)?.();
  });
  window.addEventListener("clearFloorTitle", () => hiddenModuleIds.clear());
}
