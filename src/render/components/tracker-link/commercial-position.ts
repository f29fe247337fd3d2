import { page } from "./page-globals";

/** What a paid position adds to the element's own; nothing for others. */
export function commercialSuffix(gokey: string) {
  try {
    const pairs = decodeURIComponent(gokey).split("&");
    const log = JSON.parse(pairs.find((pair) => pair.startsWith("gvlqLogMap="))!.slice(11));
    if (log.x_foyerix_ad !== 1) return;
    return ["_commercial", log.x_foyerix_source, log.x_foyerix_subsource].filter(Boolean).join("___");
  } catch {
    // no paid position
  }
}

/** Marks the element's position as paid, once the page's positions are known. */
export function markCommercial(element: Element, suffix: string, setPosition: (position: string) => void) {
  requestAnimationFrame(() => {
    try {
      if (!page.g_SPM?.getParam) return;
      const position = `${page.g_SPM.getParam(element).d ?? ""}`;
      const isOwn = position.startsWith("d");
      setPosition((isOwn ? "" : "d") + position + suffix);
      if (!isOwn) resetLater(element.closest("[mod-name]") ?? document.body);
    } catch {
      // the link works without it
    }
  });
}

const waiting = new Set<Element>();
let timer: number;

/** The positions of a module's other links depend on this one. */
function resetLater(module: Element) {
  waiting.add(module);
  clearTimeout(timer);
  timer = window.setTimeout(() => {
    const modules = Array.from(waiting);
    waiting.clear();
    for (const each of modules) page.g_SPM?.resetModule?.(each);
  }, 300);
}
