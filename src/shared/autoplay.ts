interface AutoplayOptions {
  /** Nothing moves while a mouse is on the element, and the interval starts anew when it leaves. */
  pausesUnderMouse?: boolean;
}

export type Autoplay = ReturnType<typeof startAutoplay>;

/** A mouse that has moved this recently may be on its way to a click. */
const aimMs = 1000;
/** The keys that bring a visitor to a control; a shortcut that happens to be pressed there doesn't count. */
const navigationKeys = /^(Tab|Arrow)/;

/**
 * Calls `advance` every `intervalMs`. The interval runs on, but a move is left out while the tab is hidden, while a
 * mouse is moving on the element, and while the keyboard is in its group (`role="group"`, which holds its buttons
 * too).
 */
export function startAutoplay(
  element: Element,
  intervalMs: number,
  advance: () => void,
  { pausesUnderMouse = false }: AutoplayOptions = {},
) {
  const group = element.closest("[role=group]") ?? element;
  let timer: number | undefined;
  /** Undefined while no mouse is on the element. */
  let lastMotion: number | undefined;
  let hasKeyboard = false;

  const isUnderMouse = () =>
    lastMotion !== undefined && (pausesUnderMouse || Date.now() - lastMotion < aimMs);

  const pause = () => clearInterval(timer);
  function restart() {
    pause();
    timer = window.setInterval(() => {
      if (!document.hidden && !hasKeyboard && !isUnderMouse()) advance();
    }, intervalMs);
  }

  const onMotion = () => {
    lastMotion = Date.now();
  };
  const onLeave = () => {
    lastMotion = undefined;
    if (pausesUnderMouse) restart();
  };
  const onKey = (event: Event) => {
    if (navigationKeys.test((event as KeyboardEvent).key)) hasKeyboard = true;
  };
  const forgetKeyboard = () => {
    hasKeyboard = false;
  };
  const listeners: [Element, string, (event: Event) => void][] = [
    [element, "pointerenter", onMotion],
    [element, "pointermove", onMotion],
    [element, "pointerleave", onLeave],
    [group, "keyup", onKey],
    [group, "focusout", forgetKeyboard],
    [group, "pointerdown", forgetKeyboard],
  ];
  for (const [target, type, listener] of listeners) target.addEventListener(type, listener);
  restart();

  return {
    pause,
    restart,
    stop() {
      pause();
      for (const [target, type, listener] of listeners) target.removeEventListener(type, listener);
    },
  };
}
