// What a page leaves for the next one in its window: its URL, and the beacons that were still under way.
import { pageNameStorage } from "../name-storage";

/** A page that starts later than this after the last one was left did not follow it directly. */
const restoreWindowMs = 1000;

interface HandOver {
  pageUrl: string;
  lostUrls: string[];
}

export function takeHandOver(): HandOver {
  const store = pageNameStorage();
  const [pageUrl, leftAt, lost] = ["ref", "ref-unload-time", "lost"].map((key) => {
    const value = store.getItem(key);
    store.removeItem(key);
    return value;
  });
  if (Date.now() - Number(leftAt) < restoreWindowMs)
    return { pageUrl: pageUrl ?? "", lostUrls: lost ? lost.split(",") : [] };
  return { pageUrl: "", lostUrls: [] };
}

export function leaveHandOver({ pageUrl, lostUrls }: HandOver) {
  const store = pageNameStorage();
  store.setItem("ref", pageUrl);
  store.setItem("ref-unload-time", Date.now());
  store.setItem("lost", lostUrls.join(","));
}
