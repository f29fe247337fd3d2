import { useLayoutEffect } from "../../../platform/components";

type Listeners = { [Name in keyof WindowEventMap]?: (event: WindowEventMap[Name]) => void };

/** Listens for as long as the component is there, with the listeners of its first render. */
export function useWindowEvents(listeners: Listeners) {
  useLayoutEffect(() => {
    const entries = Object.entries(listeners) as [string, EventListener][];
    for (const [name, listener] of entries) window.addEventListener(name, listener);
    return () => {
      for (const [name, listener] of entries) window.removeEventListener(name, listener);
    };
  }, []);
}
