// "okHide" is never fired. A page registers for it in order to be asked before the OK button hides the dialog.

type Listener = (this: unknown) => unknown;

const listeners = new WeakMap<EventTarget, { handler: Listener }[]>();

export function trackOkListeners() {
  type Registration = { handler: Listener };
  const hooks = {
    add(this: EventTarget, added: Registration) {
      listeners.set(this, [added, ...(listeners.get(this) ?? [])]);
    },
    remove(this: EventTarget, removed: Registration) {
      listeners.set(this, listeners.get(this)?.filter((other) => other !== removed) ?? []);
    },
  };
  Object.assign(jQuery.event.special, { okHide: hooks });
}

export const latestOkListener = ([dialog]: JQuery) => dialog && listeners.get(dialog)?.[0]?.handler;
