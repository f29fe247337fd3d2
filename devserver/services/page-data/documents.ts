import { randomUUID } from "node:crypto";
import { campaignIds } from "../../../pages/channel-marketplace/location.ts";
import type { ElevatorEntry, ModuleInfo, PageDocument, PageInfo } from "../../../src/pagedata/api.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { type CampaignModule, screens } from "../../fixtures/campaign.ts";
import { ownContent, seedOf } from "./module-seed.ts";
import { slotResponse, slotTag } from "./slots.ts";

export interface ScreenRequest {
  device: string;
  /** Ids of the modules that the page has. */
  excludes: string[];
  /** In place of `excludes`: the screen's number, from 1. */
  sequence?: number;
  pvuuid?: string;
  /** The visitor's region and delivery area: "sm4=310100;hng=HK|zh-TW|HKD|344". */
  cookie?: string;
}

const allModules = screens.flat();

/** All that the page loads in the course of a visit: its modules, and the client that fetches slots. */
const pageCode = [...allModules.map(({ fullName }) => `${fullName}/index`), "@orvq/pcom-dynamic/index"];

/** The next screen for a page that has the modules of `excludes`; nothing when it has them all. */
export async function screenDocument(
  { device, excludes, sequence = 1, pvuuid = `v1-${randomUUID()}-${Date.now()}` }: ScreenRequest,
  campaignId?: string | null,
  content = ownContent,
): Promise<PageDocument | undefined> {
  const index = screens.findIndex(
    (screen, at) => at >= sequence - 1 && screen.some(({ id }) => !excludes.includes(id)),
  );
  if (index < 0) return undefined;
  const modules = screens[index]!.filter(({ id }) => !excludes.includes(id));
  const floors = modules.filter(({ floor }) => floor).map(floorEntry);
  const isFirstScreen = excludes.length === 0 && sequence === 1;
  return {
    ...(isFirstScreen && {
      pageInfo: { ...pageInfo(), ...otherCampaigns.get(campaignId ?? "") },
      allUI: floors,
      seed: { ...(await seedOf(content, pageCode)) },
    }),
    device,
    modules: modules.map(descriptor),
    data: Object.fromEntries(modules.map((module) => [module.id, moduleData(module, device)])),
    failApp: modules.filter(({ slot }) => slot?.leftToPage).map(({ id }) => `${id}.items`),
    hasMoreModules: String(index < screens.length - 1),
    fri: {
      moduleIdList: allModules.map(({ id }) => id),
      ...(!isFirstScreen && { allUIUpdates: { add: floors, remove: [] } }),
    },
    sysInfo: { serverTime: String(Date.now()), isOrvqIntranet: "false" },
    isFirstScreen: String(isFirstScreen),
    pvuuid,
    traceId: randomUUID().replaceAll("-", ""),
  };
}

const pageInfo = () => ({
  id: "8844",
  campaignPageId: "8844",
  title: "暖冬食集",
  spma: "a2e0b",
  spmb: "27188844",
  gvlqPageName: "Page_WinterFood",
  schemaVersion: "1.0.0",
  pageStatus: "online",
  theme: { backgroundColor: "#a9523c" },
  customConfig: {},
  plugins: { "mosaiko-plugin-callbeam": { enable: "true", data: { cbmqStarId: "169" } } },
});

/** Where the other campaigns of the page differ from the running one. */
const otherCampaigns = new Map<string, PageInfo>([
  [
    campaignIds.ended,
    {
      pageStatus: "over",
      offlineUrl: `//${mallHomeHost}/?page_offline=${campaignIds.ended}&spm=a2e0b.offline`,
    },
  ],
  [campaignIds.appOnly, { $pageConfig: { enablePcQrCode: "true" } }],
]);

const floorEntry = ({ id, floor }: CampaignModule): ElevatorEntry => ({
  elevator: floor!.short,
  elevatorid: id,
});

function descriptor({ id, fullName, floor }: CampaignModule): ModuleInfo {
  return {
    uuid: id,
    moduleId: id,
    fullName,
    name: fullName.split("/")[1],
    version: "1.0.0",
    spm: id.slice(-6),
    settings: floor
      ? { floorTitleEnable: "true", floorTitle: floor.title, floorSubTitle: floor.subtitle ?? "" }
      : {},
  };
}

function moduleData({ data, slot }: CampaignModule, device: string) {
  if (!slot) return data;
  return { ...data, items: slot.leftToPage ? slotTag(slot.id, device) : slotResponse(slot.id)!.data };
}
