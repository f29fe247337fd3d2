import { whenBack } from "../departure";
import { attempt } from "../guarded";

/** A record that is under way. */
export interface SentRecord {
  readonly src: string;
  /** Gives up waiting for the collector. `onDone` is not called any more. */
  abort(): void;
}

type OnDone = (arrived: boolean) => void;

/** A collector may hang, or be slow while many records wait for their turn; and a page isn't loaded before its images. */
const maxWaitMs = 30_000;

/**
 * In characters. Chromium lets 256 requests of a page outlive it, of 512 KB in all, and refuses what is beyond; other
 * scripts need some of that, too.
 */
const maxKept = 400_000;
/** Each request counts with its headers, and so that 256 of them exceed the limit. */
const headersLength = 2000;
let kept = 0;

/**
 * Sends a record as the request that an image would make; `onDone` learns whether the collector responded. The
 * request outlives the page: WebKit cancels images as soon as the visitor leaves.
 */
export function sendImage(url: string, onDone?: OnDone, referrerPolicy?: ReferrerPolicy): SentRecord {
  let cancel: () => void;
  const finish = (arrived: boolean) => {
    stopWatching();
    onDone?.(arrived);
    onDone = undefined;
  };
  // A page that WebKit brings back as it was never hears of what ended meanwhile. The request itself went on.
  const stopWatching = whenBack(() => finish(true));
  const useImage = () => {
    const image = requestImage(url, finish, referrerPolicy);
    cancel = () => {
      image.src = "";
    };
  };
  attempt(() => {
    const size = headersLength + url.length;
    if (!("keepalive" in Request.prototype) || kept + size > maxKept) return useImage();
    const aborter = new AbortController();
    const { signal } = aborter;
    const request = fetch(url, {
      keepalive: true,
      mode: "no-cors",
      credentials: "include",
      // Otherwise one waits for another with the same URL, such as that of the page before.
      cache: "no-store",
      priority: "low",
      referrerPolicy,
      signal,
    });
    cancel = () => aborter.abort();
    const timer = setTimeout(cancel, maxWaitMs);
    kept += size;
    let next = () => finish(false);
    // The page's policy may allow images only. After any other failure, the collector may have the record.
    const onViolation = ({ blockedURI, disposition }: SecurityPolicyViolationEvent) => {
      if (disposition === "enforce" && url.includes(blockedURI.split("/")[2]!)) next = useImage;
    };
    addEventListener("securitypolicyviolation", onViolation, { signal });
    const end = () => {
      clearTimeout(timer);
      kept -= size;
      // Nobody can read the response, and unread it would count as under way for good.
      aborter.abort();
      next();
    };
    request.then(
      () => {
        next = () => finish(true);
        end();
      },
      // A page that is left fails what is under way, though the request goes on. By the next task it is gone.
      () => (signal.aborted ? end() : setTimeout(end)),
    );
  }, useImage);
  return {
    src: url,
    abort() {
      onDone = undefined;
      cancel();
    },
  };
}

/** Is it a record's request? Nobody can read the response, so the page asks for nothing. */
export const isRecordRequest = ({ keepalive, priority, mode }: RequestInit = {}) =>
  mode === "no-cors" && (!!keepalive || priority === "low");

/** Requests an image that nobody sees. */
export function requestImage(url: string, onDone?: OnDone, referrerPolicy: ReferrerPolicy = "") {
  const image = new Image();
  // The timer also holds the image: without a reference the browser may drop it, and its request, before it is sent.
  const timer = setTimeout(() => {
    image.src = "";
  }, maxWaitMs);
  const finish = (arrived: boolean) => {
    clearTimeout(timer);
    onDone?.(arrived);
  };
  image.onload = () => finish(true);
  image.onerror = () => finish(false);
  image.referrerPolicy = referrerPolicy;
  image.src = url;
  return image;
}

/** Posts a record that outlives the page; false when the browser has no room for it, or no beacons. */
export const sendBeacon = (url: string, body?: BodyInit) =>
  attempt(() => navigator.sendBeacon(url, body)) ?? false;

/** The same for one that the browser has no room for as a beacon; it doesn't outlive the page. */
export const postRecord = (url: string, body: string) =>
  !!attempt(() =>
    fetch(url, { method: "POST", body, mode: "no-cors", credentials: "include", priority: "low" }).catch(
      () => {},
    ),
  );
