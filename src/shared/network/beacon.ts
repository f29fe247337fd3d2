import { attempt } from "../guarded";

/** A record that is under way. */
export interface SentRecord {
  readonly src: string;
  /** Gives up waiting for the collector. `onDone` is not called any more. */
  abort(): void;
}

type OnDone = (arrived: boolean) => void;

const pending = new Set<HTMLImageElement>();
// A collector may hang, or be slow while many records wait for their turn.
/** A page isn't loaded before its images are. */
const maxImageWaitMs = 30_000;
/** Other requests hold nothing up, but only so many may outlive a page. */
const maxWaitMs = 60_000;

/**
 * Sends a record as the request that an image would make; `onDone` learns whether the collector responded. The
 * request outlives the page: WebKit cancels images as soon as the visitor leaves.
 */
export function sendImage(url: string, onDone?: OnDone, referrerPolicy?: ReferrerPolicy): SentRecord {
  let image: HTMLImageElement | undefined;
  let isAborted = false;
  const finish = (arrived: boolean) => {
    if (!isAborted) onDone?.(arrived);
  };
  // Also where fetch refuses: a page's policy may allow images only, and there is a limit to what outlives a page.
  const useImage = () => {
    image = requestImage(url, finish, referrerPolicy);
  };
  const aborter = attempt(() => {
    if (!("keepalive" in Request.prototype)) return undefined;
    const controller = new AbortController();
    const { signal } = controller;
    const timer = setTimeout(() => controller.abort(), maxWaitMs);
    const stopTimer = () => clearTimeout(timer);
    fetch(url, {
      keepalive: true,
      mode: "no-cors",
      credentials: "include",
      // Otherwise one waits for another with the same URL, such as that of the page before.
      cache: "no-store",
      priority: "low",
      referrerPolicy,
      signal,
    })
      .then(
        () => finish(true),
        () => (signal.aborted ? finish(false) : useImage()),
      )
      .then(stopTimer, stopTimer);
    return controller;
  });
  if (!aborter) useImage();
  return {
    src: url,
    abort() {
      isAborted = true;
      aborter?.abort();
      if (image) image.src = "";
    },
  };
}

/** Is it a record's request? Nobody can read the response, so the page asks for nothing. */
export const isRecordRequest = ({ keepalive, mode }: RequestInit = {}) => !!keepalive && mode === "no-cors";

/** Requests an image that nobody sees. */
export function requestImage(url: string, onDone?: OnDone, referrerPolicy: ReferrerPolicy = "") {
  const image = new Image();
  // Without a reference the browser may drop the image, and its request, before it is sent.
  pending.add(image);
  const finish = (arrived: boolean) => {
    clearTimeout(timer);
    pending.delete(image);
    image.onload = image.onerror = null;
    onDone?.(arrived);
  };
  const timer = setTimeout(() => {
    image.src = "";
    finish(false);
  }, maxImageWaitMs);
  image.onload = () => finish(true);
  image.onerror = () => finish(false);
  image.referrerPolicy = referrerPolicy;
  image.src = url;
  return image;
}

/** Posts a record that outlives the page; false when the browser has no room for it, or no beacons. */
export const sendBeacon = (url: string, body?: BodyInit) =>
  attempt(() => navigator.sendBeacon(url, body)) ?? false;
