import { dataModuleId, type ModuleId, maxEmptyScreens, type Screen } from "../../../src/pagedata/api";
import { tabKey, tabRequestUrl } from "../../../src/pipeline/api";
import { TabDataLoader } from "../../../src/pipeline/entries/cross-border/data-step";
import { splitScreen } from "../../../src/pipeline/entries/cross-border/row-step";
import { watchLine } from "../../../src/shared/async/line-return";
import { isTrue } from "../../../src/shared/values/flags";

type Status = "loading" | "failed" | "partial" | "complete";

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
  const whenLineIsBack = watchLine();
  let latest: Screen | undefined;
  let hasMore = true;
  let emptyScreens = 0;
  let isLoading = false;
  let onChange = () => {};

  /** Its data is there, but nothing to show. */
  const lacksCode = () => !!latest?.modules.length && !latest.modules.some(isPlaced);

  /** Runs again for each floor whose code comes late. */
  async function placeFloors() {
    const code = window.vndq?.module;
    const classes = (await code?.fetchAll(content.page.modules, placeFloors)) ?? {};
    content.rows = splitScreen(content.page, classes, {
      rows: content.rows,
      processed,
      isUnderWay: (module) => !!code?.isUnderWay?.(module),
    });
    if (!isLoading) content.status = readStatus();
    onChange();
  }

  function readStatus(): Status {
    if (!latest || lacksCode()) return "failed";
    return hasMore ? "partial" : "complete";
  }

  async function loadNextScreen() {
    if (!lacksCode()) {
      const screen = await requestScreen(url, content.page, latest);
      if (!screen) return false;
      const { page } = content;
      const knownIds = page.modules.map(dataModuleId);
      const bringsMore = screen.modules.some((module) => !knownIds.includes(dataModuleId(module)));
      emptyScreens = bringsMore ? 0 : emptyScreens + 1;
      hasMore = isTrue(screen.hasMoreModules) && emptyScreens < maxEmptyScreens;
      content.page = {
        ...screen,
        ...page,
        sysInfo: screen.sysInfo,
        modules: [...page.modules, ...screen.modules],
        data: { ...page.data, ...screen.data },
      };
      latest = screen;
      if (screen.seed) window.require?.config(screen.seed);
    }
    window.vndq?.module.forgetFailures?.();
    await placeFloors();
    return true;
  }

  const content = {
    status: "loading" as Status,
    /** All screens in one. */
    page: { modules: [], data: {} } as Screen,
    rows: undefined as ReturnType<typeof splitScreen> | undefined,

    /** The next screen, or the code of one that came without. */
    async load() {
      if (isLoading) return;
      isLoading = true;
      content.status = "loading";
      onChange();
      const hasData = await loadNextScreen();
      isLoading = false;
      const status = hasData ? readStatus() : "failed";
      content.status = status;
      onChange();
      if (status === "failed") whenLineIsBack(() => content.status === "failed" && content.load());
      // Whoever comes back finds the place that they left further down.
      if (status === "partial" && window.vndq?.isReturning?.()) content.load();
    },
    /** The visitor has chosen the tab. Returns what ends that. */
    open(listener: () => void) {
      onChange = listener;
      if (!latest || content.status === "failed") content.load();
      return () => {
        onChange = () => {};
      };
    },
  };
  return content;
}

async function requestScreen(url: string, { data = {} }: Screen, latest?: Screen) {
  const prefetched = !latest && (await window.___$LMG_PREFETCH_DATA?.[tabKey(url)]);
  if (prefetched) return prefetched;
  return new TabDataLoader({ ignoresForcedUrl: true }).getPageData({
    url: tabRequestUrl(url),
    ...(latest && { fri: JSON.stringify(latest.fri), excludes: Object.keys(data).join(";") }),
  });
}
