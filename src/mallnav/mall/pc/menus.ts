import events from "./entries/event";

const spaceKey = 32;
/** Escape, Left and Up. */
const closingKeys = [27, 37, 38];
/** Focus that only moves within the menu comes back before this. */
const closeDelayMs = 100;

/**
 * The page's styles open a menu under the pointer, and while it has the class `hover`; this sets that class from the
 * keyboard. Returns the menu's body, unless the menu is incomplete or one that is filled later.
 */
export function addKeyboardSupport(menu: HTMLElement) {
  const head = menu.querySelector<HTMLElement>(".menu-hd");
  const body = menu.querySelector<HTMLElement>(".menu-bd");
  if (!head || !body || body.matches(".sn-seller-lazy, .sn-sitemap-lazy")) return undefined;

  const setOpen = (isOpen: boolean) => {
    menu.classList.toggle("hover", isOpen);
    body.setAttribute("aria-hidden", `${!isOpen}`);
    head.setAttribute("aria-expanded", `${isOpen}`);
  };
  head.tabIndex = 0;
  head.setAttribute("aria-haspopup", "true");
  body.setAttribute("role", "menu");
  setOpen(false);

  events.on(menu, "keydown", (event: KeyboardEvent) => {
    const isClosing = closingKeys.includes(event.keyCode);
    if (!isClosing && event.keyCode !== spaceKey) return;
    event.preventDefault();
    setOpen(!isClosing);
    if (isClosing) head.focus();
  });
  let closeTimer: ReturnType<typeof setTimeout>;
  events.on(menu, "focusout", () => {
    closeTimer = setTimeout(() => setOpen(false), closeDelayMs);
  });
  events.on(menu, "focusin", () => clearTimeout(closeTimer));
  return body;
}
