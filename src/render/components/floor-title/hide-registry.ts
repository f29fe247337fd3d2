// Which modules' titles must stay hidden. A module says so when its content turns out empty, which can be
// before its title is on the page.
import type { ModuleId } from "../../../platform/contracts/page-info";

declare global {
  interface WindowEventMap {
    /** A component page replaces its stored first screen: what was hidden there may have content now. */
    floorTitlesRenewed: Event;
  }
}

export interface HideOptions {
  /** "clearFloorTitle" has no effect. */
  ignoresClear?: boolean;
  /** Called once for each module that is hidden. */
  onHide?(moduleId: ModuleId): void;
}

/** Starts listening. Gives the function with which a title registers, which returns the one that unregisters it. */
export function createHideRegistry({ ignoresClear, onHide }: HideOptions = {}) {
  const hiddenModuleIds = new Set<string>();
  const hideCallbacks = new Map<string, () => void>();

  if (typeof window !== "undefined") {
    window.addEventListener("hideFloorTitle", ({ detail }) => {
      if (!detail?.moduleId) return;
      const moduleId = String(detail.moduleId);
      if (hiddenModuleIds.has(moduleId)) return;
      hiddenModuleIds.add(moduleId);
      hideCallbacks.get(moduleId)?.();
      onHide?.(detail.moduleId);
    });
    window.addEventListener("floorTitlesRenewed", () => hiddenModuleIds.clear());
    if (!ignoresClear) window.addEventListener("clearFloorTitle", () => hiddenModuleIds.clear());
  }

  return (moduleId: string, hide: () => void) => {
    hideCallbacks.set(moduleId, hide);
    if (hiddenModuleIds.has(moduleId)) hide();
    return () => {
      if (hideCallbacks.get(moduleId) === hide) hideCallbacks.delete(moduleId);
    };
  };
}
