import { vi } from "vitest";

/** What the script behind an address does; nothing means that it can't be loaded. */
type Script = (callback: string) => void;

/** Answers the page's scripts in place of the content network; gives the addresses that were asked for. */
export function answerScripts(find: (address: string) => Script | undefined) {
  const asked: string[] = [];
  const append = Node.prototype.appendChild;
  vi.spyOn(document.head, "appendChild").mockImplementation((element) => {
    if (!(element instanceof HTMLScriptElement)) return append.call(document.head, element) as any;
    const address = element.getAttribute("src")!;
    asked.push(address.replace(/[?&]callback=.*/, ""));
    const script = find(address);
    setTimeout(() => {
      if (!script) return element.onerror?.("");
      script(/callback=(.*)/.exec(address)?.[1] ?? "");
      element.onload?.(new Event("load"));
    });
    return element;
  });
  return asked;
}

/** The script of a stored copy: it calls its function, when that is there, with the data. */
export const copyOf = (data: unknown) => (callback: string) => (window as any)[callback]?.(data);
