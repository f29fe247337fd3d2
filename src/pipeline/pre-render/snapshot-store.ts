/*
 * Keeps one first screen in local storage and hands it back while it is fresh. `saveSnapshot`
 * writes the page's id, the time and the cleaned document as one record; `readSnapshot` checks the
 * id, then the document, then the age. A screen that is refused is logged or passed over, and the
 * caller gets undefined.
 */
import { type PageDocument, readPageDocument } from "../../pagedata/api";
import { attempt } from "../../shared/guarded";
import { localStore } from "../../shared/storage";
import { commaList, isTrue } from "../../shared/values/flags";
import { asRecord } from "../../shared/values/objects";
import { type SnapshotConfig, settingKeys } from "./snapshot-config";

const defaultLifetimeMinutes = 120;
const minuteMs = 60_000;

/** The first screen of an earlier visit, while it is fresh. */
export function readSnapshot({ cacheKey, ids, pid }: SnapshotConfig) {
  const onError = (error: unknown) => console.error("local-snap-err:", error);
  // A missing key becomes the text "null", which parses to null and ends quietly. Broken JSON goes
  // to `onError` instead.
  const record = attempt(() => JSON.parse(localStore.get(cacheKey, onError) ?? "null"), onError);
  if (!record) return undefined;
  const { id, data, timestamp } = asRecord(record);
  // The listed pages share one key.
  const isOfAnotherPage = pid && ids?.includes(String(id)) && !pid.includes(String(id));
  // With 509694 saved and 510208 in the URL, both listed, the record is refused. Without an id in
  // the URL this check doesn't apply.
  if (isOfAnotherPage) return undefined;
  const screen = readPageDocument(data);
  // Zero and unreadable values give 120 minutes; a negative value passes through and selects the
  // same-hour rule in `isFresh`.
  const lifetimeMinutes = Number(localStore.get(settingKeys.lifetimeMinutes)) || defaultLifetimeMinutes;
  if (screen && isFresh(screen, Number(timestamp), lifetimeMinutes)) return screen;
  console.log("local-snap-expires:", timestamp, lifetimeMinutes);
  return undefined;
}

function isFresh({ pageInfo }: PageDocument, savedAt: number, lifetimeMinutes: number) {
  const now = new Date();
  const saved = new Date(savedAt);
  const ageMs = now.getTime() - savedAt;
  // The moment at which the page changes its content.
  const switchTime = Number(pageInfo?.switchTime);
  // Without a switch time this compares with NaN, which is false, so the check drops out.
  if (savedAt < switchTime && switchTime < now.getTime()) return false;
  // A record without a valid timestamp ends here too, as NaN differs from every date.
  if (now.getDate() !== saved.getDate()) return false;
  return lifetimeMinutes > 0
    ? ageMs > 0 && ageMs < lifetimeMinutes * minuteMs
    : now.getHours() === saved.getHours();
}

/** Saves a live first screen for the next pre-load. */
export function saveSnapshot(screen: PageDocument | undefined, config: SnapshotConfig) {
  // These keys go even when the screen is then refused.
  for (const key of commaList(config.clearKeys)) localStore.remove(key);
  // Saving a pre-rendered screen again would give old data a new timestamp and so prolong its
  // life.
  if (!screen || screen.isPrenderData || screen.isBottom || screen.isBottomData) return;
  // The markup isn't stored, so a page served from storage is rendered from its modules.
  const { html: _, pageInfo, modules, ...rest } = screen;
  const id = pageInfo?.campaignPageId;
  if (!id || !modules) return console.error("[pr]save-snap-err:empty-res", pageInfo);
  const lacksData = screen.failApp?.some((entry) => typeof entry === "string" && entry.includes("."));
  if (lacksData || isTrue(screen.bottom)) return console.error("[pr]save-snap-err:bottom-data");
  if (config.snapPageIds && !config.snapPageIds.includes(id))
    return console.error("[pr]save-snap-err:not-snap-page");

  const data = {
    ...rest,
    pageInfo: { ...pageInfo, shouldPlayLiveStream: false },
    modules: modules.filter(({ name = "" }) => !config.blackMods.includes(name)),
  };
  const onError = (error: unknown) => console.error("[pr]snap-save-storage", error);
  localStore.set(config.cacheKey, JSON.stringify({ id, timestamp: Date.now(), data }), onError);
}
