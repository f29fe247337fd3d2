/*
 * Adds the progressive container's objects to what `provideBreezel` sets up, keeping those already
 * on the page.
 */
import { provideBreezel } from "./breezel";
import { prefetchedPage } from "./prefetch";
import { startContainer } from "./start";

type Received = (answer: unknown) => void;

/** The progressive container inside the app, with an app worker that answers posted messages. */
const tavrix = {
  environment: { manifestPreset: false, manifestUrl: "" },
  dataPrefetch: {
    // The key plays no part: each one gets the page's first screen.
    getData(_: { key: string }, received: Received, failed: Received) {
      prefetchedPage().then(received, failed);
    },
  },
  postMessage({ type }: { type: string }) {
    if (type !== "fetch-env-info") return;
    const env = { manifestVersion: "1.0.0", appVersion: "10.30.0" };
    // The bare name is the window's function, not this method, so the page hears the answer as a
    // message event.
    postMessage({ type: "env-info", env }, location.origin);
  },
};

startContainer("tavrix", () => {
  provideBreezel();
  const page = window as any;
  page.__tavrix_environment__ ??= tavrix.environment;
  page.tavrix ??= tavrix;
});
