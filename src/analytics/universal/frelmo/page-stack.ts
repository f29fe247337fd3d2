import { startSpm } from "./framework";

interface OpenPage {
  viewId: unknown;
  spm?: string;
  /** For the first page: the position of the link that started the mini-program. */
  arrivalSpm?: string;
  /** The position of what was last tapped on it. */
  tapSpm?: string;
}

/** A page's own position, that of the link which opened it, and that of the link before. */
export interface Positions {
  "spm-cnt": string;
  "spm-url": string;
  "spm-pre": string;
}

/** Begins the position of a page that has given none. */
export const defaultSpmPrefix = "MiniApp_";

/** Oldest first. */
let pages: OpenPage[] = [];
let isFirstPage = true;

const topPage = (): OpenPage | undefined => pages[pages.length - 1];

/** Follows the framework's list of open pages; those that stay open keep their positions. */
export function syncPages(viewIds: unknown[]) {
  pages = viewIds.map((viewId) => pages.find((page) => page.viewId === viewId) ?? { viewId });
}

export const hasOpenPage = () => pages.length > 0;

/** Notes that the top page is viewed. A position that it has given earlier stays. */
export function viewTopPage(spm: string | undefined) {
  const page = topPage();
  if (!page) return;
  if (spm && (!page.spm || page.spm.startsWith(defaultSpmPrefix))) page.spm = spm;
  if (isFirstPage && startSpm()) page.arrivalSpm = startSpm();
}

export function setTapSpm(spm: string) {
  const page = topPage();
  if (page) page.tapSpm = spm;
}

/** True once: for the page view with which the mini-program starts. */
export function takeFirstPage() {
  const wasFirst = isFirstPage;
  isFirstPage = false;
  return wasFirst;
}

export function topPositions(): Positions {
  const [top, previous, beforePrevious] = pages.slice(-3).reverse();
  const exitOf = (page?: OpenPage) => page?.tapSpm || page?.spm || "";
  return {
    "spm-cnt": top?.spm ?? "",
    "spm-url": pages.length === 1 && isFirstPage ? (top?.arrivalSpm ?? "") : exitOf(previous),
    "spm-pre": pages.length === 2 ? startSpm() : exitOf(beforePrevious),
  };
}
