// The item page's service worker. Without a network it shows a notice in place of the browser's error page. It
// caches nothing: a price from yesterday is worse than none.
import { errorNotice } from "../shared/error-notice";

interface WorkerEvent extends Event {
  waitUntil(work: unknown): void;
}

interface FetchEvent extends Event {
  request: Request;
  preloadResponse?: Promise<Response | undefined>;
  respondWith(response: Promise<Response>): void;
}

declare const self: {
  registration: { navigationPreload?: { enable(): Promise<void> } };
  addEventListener(type: "activate", listener: (event: WorkerEvent) => void): void;
  addEventListener(type: "fetch", listener: (event: FetchEvent) => void): void;
};

const offlinePage = `<!doctype html><html lang="zh-CN"><meta name="viewport" content="width=device-width"><title>商品详情</title>${errorNotice}`;

async function loadPage({ request, preloadResponse }: FetchEvent) {
  try {
    return (await preloadResponse) ?? (await fetch(request));
  } catch {
    return new Response(offlinePage, {
      status: 503,
      headers: { "content-type": "text/html; charset=utf-8" },
    });
  }
}

// With the preload, the page's request doesn't wait for this worker to start.
self.addEventListener("activate", (event) => event.waitUntil(self.registration.navigationPreload?.enable()));
self.addEventListener("fetch", (event) => {
  if (event.request.mode === "navigate") event.respondWith(loadPage(event));
});
