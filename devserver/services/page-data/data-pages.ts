/*
 * Finds a registered page by URL and cuts its full description into screens. Each call describes
 * the page anew, leaves out the modules the caller already has, takes the next few, and fills the
 * slot tags in their data. What concerns the whole page, such as the elevator and the seed, goes
 * out with the first screen only.
 */
import { randomUUID } from "node:crypto";
import { findTags, type ModuleInfo, moduleKey, type PageDocument } from "../../../src/pagedata/api.ts";
import type { Marketplace } from "../../server/api.ts";
import { AddedDataPages, type DataPage } from "./api.ts";
import type { ScreenRequest } from "./documents.ts";
import { seedOf } from "./module-seed.ts";
import { isPageAt } from "./page-url.ts";
import { findSlot } from "./slots.ts";

const defaultModulesPerScreen = 4;

export function findDataPage(marketplace: Marketplace, url: string) {
  const pages = [...marketplace.services.values()].flatMap(({ dataPages = [] }) => dataPages);
  // The first match wins, so a page added by a test hides a service's page at the same URL.
  return [...marketplace.state(AddedDataPages), ...pages].find((page) => isPageAt(page, url));
}

/** The next screen of a page that a service has registered; nothing when the page has all its modules. */
export async function dataPageScreen(
  marketplace: Marketplace,
  page: DataPage,
  { device, excludes, sequence = 1, pvuuid = `v1-${randomUUID()}-${Date.now()}` }: ScreenRequest,
): Promise<PageDocument | undefined> {
  // `fillSlots` writes into the data, and a page may build its descriptions from shared lists; the
  // clone keeps those unchanged.
  const {
    modules: allModules = [],
    data: allData = {},
    ...rest
  } = structuredClone(await page.describe(device));
  const size = page.modulesPerScreen ?? defaultModulesPerScreen;
  // A caller counts screens or lists its modules. With 7 modules and a size of 4, the first screen
  // has 4 and reports more; excluding those 4, or asking for sequence 2, leaves the last 3.
  const remaining = allModules
    .slice((sequence - 1) * size)
    .filter((module) => !excludes.includes(moduleKey(module)));
  const isFirstScreen = !excludes.length && sequence === 1;
  // A page without modules still gets a first screen, for its page info.
  if (!isFirstScreen && !remaining.length) return undefined;
  const modules = remaining.slice(0, size);
  const data = Object.fromEntries(modules.map(moduleKey).map((id) => [id, allData[id] ?? {}]));
  // Covers all modules, not just this screen's, because later screens bring no seed.
  const moduleCode = allModules.map(
    ({ fullName }) => `${fullName}/${device === "pc" ? "index-pc" : "index"}`,
  );
  // `rest` follows the generated members, so the page's own values win over them, but not over
  // those below it. `fillSlots` changes `data` in place, so the object listed above it goes out
  // filled.
  return {
    sysInfo: { serverTime: String(Date.now()), isOrvqIntranet: "false" },
    ...(isFirstScreen && {
      allUI: floorsOf(allModules),
      seed: rest.seed ?? {
        ...(await seedOf(marketplace.content, moduleCode.flatMap(entriesOf), page.pageKind ?? null)),
      },
      seedLoadedMods: [],
      ...rest,
    }),
    device,
    modules,
    data,
    failApp: fillSlots(marketplace, page, data),
    hasMoreModules: String(remaining.length > size),
    fri: { moduleIdList: allModules.map(moduleKey) },
    isFirstScreen: String(isFirstScreen),
    pvuuid,
    traceId: randomUUID().replaceAll("-", ""),
  };
}

/** A page asks for the plain entry or for its "-es6" build; PC pages fall back on the phone's. */
const entriesOf = (id: string) =>
  [...new Set([id, id.replace(/-pc$/, "")])].flatMap((one) => [one, `${one}-es6`]);

const floorsOf = (modules: ModuleInfo[]) =>
  modules
    .filter(({ settings }) => settings?.floorTitleEnable && settings.floorTitle)
    .map((module) => ({ elevator: String(module.settings?.floorTitle), elevatorid: moduleKey(module) }));

/** Replaces the tags in the modules' data, and returns the paths of those that stay. */
function fillSlots(
  marketplace: Marketplace,
  { failingSlots = [] }: DataPage,
  data: NonNullable<PageDocument["data"]>,
) {
  const failApp: string[] = [];
  // All tags are collected before the first is replaced, so tags inside a slot's own content are
  // not looked for.
  for (const { tag, parent, key, path } of Object.keys(data).flatMap((id) => findTags(data, id))) {
    const id = String(tag.__data_param.appId);
    // A slot set to fail and a slot nobody provides end alike: the tag stays and its path is
    // reported.
    const slot = !failingSlots.includes(id) && findSlot(marketplace, id);
    if (slot) parent[key] = slot.data;
    else failApp.push(path);
  }
  return failApp;
}
