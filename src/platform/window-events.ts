type DetailOf<Name extends keyof WindowEventMap> =
  WindowEventMap[Name] extends CustomEvent<infer Detail> ? Detail : never;

/** Fires one of the custom events that `WindowEventMap` declares, with a detail of its type. */
export function fireWindowEvent<Name extends keyof WindowEventMap>(name: Name, detail: DetailOf<Name>) {
  window.dispatchEvent(new CustomEvent(name, { detail }));
}

/** What a page in an overlay's frame posts when the visitor presses Escape: keys don't leave a frame. */
export const escapeMessage = '"Escape"';
