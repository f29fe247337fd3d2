/*
 * Builds the page data of a channel page, one screen at a time, from fixtures. A request says
 * which modules the page already has, and that alone decides which screen comes next; no state is
 * kept between requests. The first answer also describes the page and seeds its modules, and each
 * answer passes through the regional offers at the end.
 */
import { randomUUID } from "node:crypto";
import { tabPages } from "../../../pages/channel-cross-border/channel.ts";
import type { ModuleInfo, PageDocument, PageInfo } from "../../../src/pagedata/api.ts";
import { type ChannelContent, type ChannelModule, channelContent } from "../../fixtures/cross-border.ts";
import type { Marketplace } from "../../server/api.ts";
import type { ScreenRequest } from "../page-data/documents.ts";
import { seedOf } from "../page-data/module-seed.ts";
import { isPageAt } from "../page-data/page-url.ts";
import { withRegionalOffers } from "../page-data/regional-offers.ts";

export const findContent = (url: string): ChannelContent | undefined =>
  Object.values(channelContent).find((page) => isPageAt(page, url));

/** The next screen for a page that has the modules of `excludes`; nothing when it has them all. */
export async function channelScreen(
  { content }: Marketplace,
  page: ChannelContent,
  { device, excludes, cookie, pvuuid = `v1-${randomUUID()}-${Date.now()}` }: ScreenRequest,
): Promise<PageDocument | undefined> {
  // Takes away what the page has and drops screens that this empties, so the first one left is the
  // next to send. With screens [a, b], [c], [d] and a and b excluded, c is sent and [d] makes
  // `hasMoreModules` "true"; with c excluded too, d is sent and it is "false".
  const remaining = page.screens
    .map((screen) => screen.filter(({ id }) => !excludes.includes(id)))
    .filter((screen) => screen.length);
  const [modules] = remaining;
  if (!modules) return undefined;
  const allModules = page.screens.flat();
  // Depends on the page having no modules at all, not on which screen is sent.
  const isFirstScreen = excludes.length === 0;
  // The seed covers the modules of all screens, since later answers don't carry one. Flags and the
  // time are strings here, so "false" must be compared as text: it is truthy.
  const screen: PageDocument = {
    ...(isFirstScreen && {
      pageInfo: pageInfo(page, device),
      seed: {
        ...(await seedOf(
          content,
          allModules.map(({ fullName }) => `${fullName}/index`),
        )),
      },
    }),
    device,
    modules: modules.map(descriptor),
    data: Object.fromEntries(modules.map(({ id, data }) => [id, data])),
    hasMoreModules: String(remaining.length > 1),
    fri: { moduleIdList: allModules.map(({ id }) => id) },
    sysInfo: { serverTime: String(Date.now()) },
    isFirstScreen: String(isFirstScreen),
    pvuuid,
    traceId: randomUUID().replaceAll("-", ""),
  };
  // The cookie goes along because the offers depend on the visitor.
  return withRegionalOffers(screen, cookie);
}

/**
 * Page settings travel as a JSON string inside the plugin's data, and a page without settings gets
 * no plugin. `useCardFlow` comes after the page's own `customConfig` in order to override it.
 */
const pageInfo = ({ id, title, settings, customConfig }: ChannelContent, device: string): PageInfo => ({
  id,
  title,
  spma: "a2141",
  spmb: `import/${id}`,
  gvlqPageName: "Page_LumeriaImport",
  schemaVersion: "1.0.0",
  pageStatus: "online",
  docSsrSwitch: "on",
  theme: {
    backgroundColor: "#f4f2f9",
    headBlockBackgroundColor: "#5b34c4",
    bodyBlockBackgroundColor: "#f4f2f9",
  },
  customConfig: {
    ...customConfig,
    // A card flow is as wide as a phone. A PC's own page has none anyway, but that inside a tab would.
    ...(device === "pc" && Object.values(tabPages).some((tab) => tab.id === id) && { useCardFlow: "0" }),
    enableSnapshot: true,
    isSnapshotPage: true,
    cbmqConfig: { enable: "true", cbmqStarId: "3262" },
  },
  plugins: settings
    ? { "mosaiko-plugin-page-settings": { data: { settings: JSON.stringify(settings) } } }
    : {},
});

const descriptor = ({ id, fullName, settings }: ChannelModule): ModuleInfo => ({
  uuid: id,
  moduleId: id,
  fullName,
  name: fullName.split("/")[1],
  version: "1.0.0",
  spm: id.slice(-6),
  settings: { ...settings, ...(settings.floorTitle && { floorTitleEnable: "true" }) },
});
