// Which modules' titles must stay hidden: a module says so when its content turns out empty, which can be
// before its title is on the page.

const hidden = new Set<string>();
const switches = new Map<string, () => void>();

/** Enters the title of a module; `hide` is called when it has to go, now or later. */
export function enterTitle(moduleId: string, hide: () => void) {
  switches.set(moduleId, hide);
  if (hidden.has(moduleId)) hide();
  return () => {
    if (switches.get(moduleId) === hide) switches.delete(moduleId);
  };
}

function hideTitle(event: Event) {
  const given = (event as CustomEvent).detail?.moduleId;
  if (!given) return;
  const moduleId = String(given);
  if (hidden.has(moduleId)) return;
  hidden.add(moduleId);
  switches.get(moduleId)?.();
}

if (typeof window !== "undefined") {
  window.addEventListener("hideFloorTitle", hideTitle);
  window.addEventListener("clearFloorTitle", () => hidden.clear());
}
