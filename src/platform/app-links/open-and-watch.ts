import { element } from "../../shared/markup";
import { isSafeUrl } from "../../shared/urls/safe-url";
import { asRecord } from "../../shared/values/objects";

interface OpenOptions {
  /** Browsers differ in which of these reaches an app. */
  method: "location" | "alink" | "iframe";
  /** For "alink": further attributes of the link. */
  linkAttributes?: Record<string, string>;
}

interface WatchOptions {
  timeoutMs: number;
  onSuccess(): void;
  onFailure(): void;
}

/**
 * Hands a link to the system. A page can't ask whether an app is installed, so success means that the page went
 * out of sight in time. A URL that would run a script isn't opened, and so fails.
 */
export function openAndWatch(url: string, options: OpenOptions & WatchOptions) {
  watchForTakeover(options);
  if (isSafeUrl(url)) openLink(url, options);
}

function openLink(url: string, { method, linkAttributes }: OpenOptions) {
  if (method === "alink") {
    const link = element("a", { href: url, target: "_self", style: "display:none", ...linkAttributes });
    document.body.appendChild(link).click();
  } else if (method === "iframe") {
    const frame = element("iframe", { frameborder: 0, style: "display:none;border:0;width:0;height:0" });
    document.body.appendChild(frame).src = url;
  } else {
    location.href = url;
  }
}

function watchForTakeover({ timeoutMs, onSuccess, onFailure }: WatchOptions) {
  const { target, event, isHidden } = visibilitySource();
  const timer = setTimeout(() => {
    // The app has the screen but the event is still due: it comes when the visitor returns.
    if (isHidden()) return;
    target.removeEventListener(event, succeed);
    onFailure();
  }, timeoutMs);

  function succeed() {
    clearTimeout(timer);
    target.removeEventListener(event, succeed);
    onSuccess();
  }
  target.addEventListener(event, succeed);
}

const visibilityApis = [
  ["hidden", "visibilitychange"],
  ["msHidden", "msvisibilitychange"],
  ["webkitHidden", "webkitvisibilitychange"],
] as const;

function visibilitySource(): { target: EventTarget; event: string; isHidden(): boolean } {
  const page = asRecord(document);
  const api = visibilityApis.find(([flag]) => page[flag] !== undefined);
  if (!api) return { target: window, event: "pagehide", isHidden: () => false };
  return { target: document, event: api[1], isHidden: () => !!page[api[0]] };
}
