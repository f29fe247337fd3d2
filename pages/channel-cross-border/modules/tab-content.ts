import {
  createScreenFeed,
  dataModuleId,
  type ModuleId,
  type Screen,
  watchForLastScreen,
} from "../../../src/pagedata/api";
import { tabKey, tabRequestUrl } from "../../../src/pipeline/api";
import { TabDataLoader } from "../../../src/pipeline/entries/cross-border/data-step";
import { splitScreen } from "../../../src/pipeline/entries/cross-border/row-step";

type Status = "loading" | "partial" | "complete";

/** By URL: it is there again when the visitor comes back to the tab. */
const contents = new Map<string, ReturnType<typeof createTabContent>>();

export function tabContent(url: string) {
  const content = contents.get(url) ?? createTabContent(url);
  contents.set(url, content);
  return content;
}

/** The page of a tab as far as it has been read, with the floors whose code is there. */
function createTabContent(url: string) {
  const processed: (ModuleId | undefined)[] = [];
  const isPlaced = (module: Screen["modules"][0]) => processed.includes(dataModuleId(module));
  const isFollowed = watchForLastScreen();
  let latest: Screen | undefined;
  /** What shows the tab, while it is chosen. */
  let view: { end: Element | null; onChange(): void } | undefined;
  const feed = createScreenFeed(() => view?.end);

  /** Its data is there, but nothing to show. */
  const lacksCode = () => !!latest?.modules.length && !latest.modules.some(isPlaced);

  /** Runs again for each floor whose code comes late. */
  async function placeFloors() {
    const lackedCode = lacksCode();
    const code = window.vndq?.module;
    const classes = (await code?.fetchAll(content.page.modules, placeFloors)) ?? {};
    content.rows = splitScreen(content.page, classes, {
      rows: content.rows,
      processed,
      isUnderWay: (module) => !!code?.isUnderWay?.(module),
    });
    view?.onChange();
    if (lackedCode && !lacksCode()) feed.retry();
  }

  async function addScreen(): Promise<Status> {
    const { page } = content;
    const screen = await requestScreen(url, page, latest);
    content.page = {
      ...screen,
      ...page,
      sysInfo: screen.sysInfo,
      modules: [...page.modules, ...screen.modules],
      data: { ...page.data, ...screen.data },
    };
    latest = screen;
    if (screen.seed) window.require?.config(screen.seed);
    return isFollowed(screen) ? "partial" : "complete";
  }

  const content = {
    status: "partial" as Status,
    /** All screens in one. */
    page: { modules: [], data: {} } as Screen,
    rows: undefined as ReturnType<typeof splitScreen> | undefined,

    /** The next screen, with its code. */
    async load() {
      if (content.status !== "partial") return;
      content.status = "loading";
      view?.onChange();
      feed.showEnd("loading");
      let next: Status | undefined;
      content.status = await feed.untilThere(async () => {
        next ??= await addScreen();
        window.vndq?.module.forgetFailures?.();
        await placeFloors();
        if (lacksCode()) throw new Error(`no code for ${url}`);
        return next;
      });
      view?.onChange();
      // Whoever comes back finds the place that they left further down.
      if (window.vndq?.isReturning?.()) content.load();
    },
    /** The visitor has chosen the tab. Returns what ends that. */
    open(opened: typeof view) {
      view = opened;
      if (!latest) content.load();
      feed.showEnd();
      feed.retry();
      return () => {
        view = undefined;
      };
    },
  };
  return content;
}

async function requestScreen(url: string, { data = {} }: Screen, latest?: Screen) {
  const prefetched = !latest && (await window.___$LMG_PREFETCH_DATA?.[tabKey(url)]);
  if (prefetched) return prefetched;
  const screen = await new TabDataLoader({ ignoresForcedUrl: true }).getPageData({
    url: tabRequestUrl(url),
    ...(latest && { fri: JSON.stringify(latest.fri), excludes: Object.keys(data).join(";") }),
  });
  if (!screen) throw new Error(`no screen for ${url}`);
  return screen;
}
