type Reason = "finger" | "pointer" | "keyboard";

export type Autoplay = ReturnType<typeof startAutoplay>;

/** The keys that bring a visitor to a control; a shortcut that happens to be pressed there doesn't count. */
const navigationKeys = /^(Tab|Arrow)/;

/**
 * Calls `advance` every `intervalMs`, but never under a visitor's hands: with a mouse or a finger on the element,
 * with the keyboard in its group (`role="group"`, which holds its buttons too), or in a hidden tab. The interval
 * starts anew after each pause.
 */
export function startAutoplay(element: Element, intervalMs: number, advance: () => void) {
  const group = element.closest("[role=group]") ?? element;
  const pauses = new Set<Reason>();
  let timer: number | undefined;

  function restart() {
    clearInterval(timer);
    if (!pauses.size && !document.hidden) timer = window.setInterval(advance, intervalMs);
  }

  function pause(reason: Reason) {
    pauses.add(reason);
    restart();
  }

  function resume(reason: Reason) {
    if (pauses.delete(reason)) restart();
  }

  const listeners: [EventTarget, string, (event: Event) => void][] = [
    [element, "pointerenter", () => pause("pointer")],
    [element, "pointerleave", () => resume("pointer")],
    [group, "keyup", (event) => navigationKeys.test((event as KeyboardEvent).key) && pause("keyboard")],
    [group, "focusout", () => resume("keyboard")],
    [group, "pointerdown", () => resume("keyboard")],
    [document, "visibilitychange", restart],
  ];
  for (const [target, type, listener] of listeners) target.addEventListener(type, listener);
  restart();

  return {
    pause,
    resume,
    restart,
    stop() {
      clearInterval(timer);
      for (const [target, type, listener] of listeners) target.removeEventListener(type, listener);
    },
  };
}
