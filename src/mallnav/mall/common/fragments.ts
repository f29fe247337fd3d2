import { guarded } from "../../../shared/guarded";
import { fragmentHosts } from "../../../shared/settings/mall";
import { serviceUrl } from "./environment";

/** Gets a fragment's HTML, or nothing when the request has failed. */
type FragmentCallback = (html?: string) => void;

/** Requests `url`, whose response calls the global `callbackName`, and calls `onDone` once. */
type FragmentTransport = (url: string, callbackName: string, onDone: (html?: unknown) => void) => void;

export const fragmentTimeoutSeconds = 5;

/**
 * Requests pieces of HTML by "group/name". The service always calls the global of that name, so there can be only
 * one request for it at a time.
 */
export function createFragmentClient(transport: FragmentTransport) {
  const pending = new Map<string, { fragment: string; callbacks: FragmentCallback[] }>();

  return function requestFragment(fragment: unknown, callback: FragmentCallback): void {
    if (typeof fragment !== "string") return;
    const [group, name] = fragment.split("/");
    if (!group || !name) return;

    const running = pending.get(name);
    if (running) {
      running.callbacks.push(
        running.fragment === fragment ? callback : () => requestFragment(fragment, callback),
      );
      return;
    }
    const callbacks = [callback];
    pending.set(name, { fragment, callbacks });
    transport(serviceUrl(fragmentHosts, `/${fragment}`), name, (html) => {
      pending.delete(name);
      for (const waiting of callbacks)
        guarded(waiting, undefined, typeof html === "string" ? html : undefined);
    });
  };
}
