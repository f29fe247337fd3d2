import type { Screen } from "../../../src/pagedata/api";
import { tabKey, tabRequestUrl } from "../../../src/pipeline/api";
import { TabDataLoader } from "../../../src/pipeline/entries/cross-border/data-step";
import { TabPageFloors, type TabPageHandle } from "../../../src/pipeline/entries/cross-border/render-step";
import { splitScreen } from "../../../src/pipeline/entries/cross-border/row-step";
import { Fragment, h, useEffect, useRef, useState, View } from "../../../src/platform/components";
import { watchLine } from "../../../src/shared/async/line-return";
import { isTrue } from "../../../src/shared/values/flags";

/** The screens of each tab that have arrived, for when the visitor comes back to it. */
const cache = new Map<string, Promise<Screen | undefined>[]>();

const hasMore = (screen: Screen) => isTrue(screen.hasMoreModules) && screen.modules.length > 0;

/** The page inside a tab. Further screens follow as its end comes near. */
export function TabPage({ url }: { url: string }) {
  const floors = useRef<TabPageHandle>(null);
  const screens = useRef<Screen[]>([]).current;
  const [firstRows, setFirstRows] = useState<ReturnType<typeof splitScreen>>();
  const [whenLineIsBack] = useState(watchLine);
  const [status, setStatus] = useState<"loading" | "failed" | "partial" | "complete">("loading");

  useEffect(() => {
    if (status !== "loading") return;
    let isShown = true;
    loadNextScreen(url, screens).then((loaded) => {
      // The visitor may have chosen another tab meanwhile.
      if (!isShown) return;
      if (!loaded) return setStatus("failed");
      if (screens.push(loaded.screen) === 1) setFirstRows(loaded.rows);
      else floors.current?.updateData(loaded.rows);
      setStatus(hasMore(loaded.screen) ? "partial" : "complete");
    });
    return () => {
      isShown = false;
    };
  }, [status]);

  const load = () => setStatus("loading");
  useEffect(() => {
    // Whoever comes back finds the place that they left further down.
    if (status === "partial" && window.vndq?.isReturning?.()) load();
    if (status === "failed") whenLineIsBack(() => setStatus((now) => (now === "failed" ? "loading" : now)));
  }, [status]);

  return (
    <Fragment>
      {firstRows && screens[0] && (
        <TabPageFloors ref={floors} moduleRows={firstRows} resultValue={screens[0]} />
      )}
      <View
        key={status}
        className="tab-status"
        role="status"
        onPreAppear={status === "partial" ? load : undefined}
      >
        {status === "failed" && (
          <button type="button" onClick={load}>
            加载失败，点击重试
          </button>
        )}
        {status === "loading" && "加载中…"}
        {status === "complete" && "没有更多了"}
      </View>
    </Fragment>
  );
}

/** Nothing when the data doesn't come, or none of its modules' code. */
async function loadNextScreen(url: string, before: Screen[]) {
  const requests = cache.get(url) ?? [];
  cache.set(url, requests);
  const screen = await (requests[before.length] ??= requestScreen(url, before));
  if (!screen) {
    requests.length = before.length;
    return undefined;
  }
  if (screen.seed) window.require?.config(screen.seed);
  window.vndq?.module.forgetFailures?.();
  const classes = (await window.vndq?.module.fetchAll(screen.modules)) ?? {};
  if (screen.modules.length && !Object.keys(classes).length) return undefined;
  return { screen, rows: splitScreen({ pageInfo: before[0]?.pageInfo, ...screen }, classes) };
}

async function requestScreen(url: string, before: Screen[]) {
  const latest = before[before.length - 1];
  const prefetched = !latest && (await window.___$LMG_PREFETCH_DATA?.[tabKey(url)]);
  if (prefetched) return prefetched;
  return new TabDataLoader({ ignoresForcedUrl: true }).getPageData({
    url: tabRequestUrl(url),
    ...(latest && {
      fri: JSON.stringify(latest.fri),
      excludes: Object.keys(Object.assign({}, ...before.map(({ data }) => data))).join(";"),
    }),
  });
}
