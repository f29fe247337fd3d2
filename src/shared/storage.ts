import { attempt } from "./guarded";

type OnError = (error: unknown) => void;

/** Web storage that never throws. Where it is refused, even reading `window.localStorage` does. */
export interface GuardedStorage {
  get(key: string, onError?: OnError): string | undefined;
  /** False when storage is refused or full. */
  set(key: string, value: string, onError?: OnError): boolean;
  remove(key: string, onError?: OnError): void;
}

function guardStorage(name: "localStorage" | "sessionStorage"): GuardedStorage {
  return {
    get: (key, onError) => attempt(() => window[name].getItem(key), onError) ?? undefined,
    set: (key, value, onError) =>
      attempt(() => {
        window[name].setItem(key, value);
        return true;
      }, onError) ?? false,
    remove: (key, onError) => attempt(() => window[name].removeItem(key), onError),
  };
}

/** How old something stored is. A phone whose clock was wrong may have given it a time that lies years ahead. */
export const ageMs = (storedAt: unknown) => Math.abs(Date.now() - Number(storedAt));

export const localStore = /* @__PURE__ */ guardStorage("localStorage");
export const sessionStore = /* @__PURE__ */ guardStorage("sessionStorage");
