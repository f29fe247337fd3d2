import type { Store } from "../engine/ability-context";

/**
 * What modules say of their titles concerns the page's floors and, when a title is hidden, its component. The code of
 * both may come after the modules.
 */
export function keepAnnouncedTitles(store: Store) {
  for (const type of ["hideFloorTitle", "customTitleCreated"] as const) {
    window.addEventListener(type, (event) => {
      const isHeard = store.get(type === "hideFloorTitle" ? "floorTitle.hasComponent" : "floorTitle.inited");
      if (!isHeard) store.set("floorTitle.announced", [...(store.get("floorTitle.announced") ?? []), event]);
    });
  }
}

export function repeatAnnouncedTitles(store: Store) {
  const events = store.get("floorTitle.announced") ?? [];
  store.set("floorTitle.announced", []);
  for (const event of events) window.dispatchEvent(event);
}
