import { element } from "../../../shared/markup";
import { addHiddenFrame } from "../../../shared/network/hidden-frame";
import { encodeText } from "../../../shared/values/text-encoding";
import { pageUrl, type StorageOptions } from "./protocol";

declare global {
  interface Window {
    /** The storage frames by URL, shared by all clients on the page. `data-count` is how many use each. */
    _XDomainStorageFrames_?: Record<string, HTMLIFrameElement>;
  }
}

/** The frame gets its options in the fragment. */
export function frameUrl(base: string, options: StorageOptions) {
  const url = new URL(base, location.href);
  const navigationTime = window.performance?.timing?.navigationStart;
  url.hash = encodeText(JSON.stringify({ options, url: pageUrl(), navigationTime }));
  return url;
}

const count = (frame: HTMLElement, change: number) => {
  const clients = Number(frame.dataset.count ?? 0) + change;
  frame.dataset.count = String(clients);
  return clients;
};

export function acquireFrame(url: string) {
  const frames = (window._XDomainStorageFrames_ ??= {});
  // The session-replay recorder skips elements with this attribute.
  const frame = (frames[url] ??= element("iframe", {
    src: url,
    style: "display:none",
    "data-mirrovo-ignored": true,
  }));
  if (count(frame, 1) === 1) addHiddenFrame(frame);
  return frame;
}

export function releaseFrame(url: string, frame: HTMLIFrameElement) {
  if (count(frame, -1) > 0) return;
  frame.remove();
  delete window._XDomainStorageFrames_?.[url];
}
