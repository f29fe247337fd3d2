/*
 * Turns the module's raw data into the lists that the screens take, and builds the addresses of
 * the site's own images.
 */
import { allianceImages } from "../../shared/settings/merchant";
import type { UnknownRecord } from "../../shared/values/objects";
import { readEntries } from "../module-data";

export type AllianceSiteData = ReturnType<typeof readSiteData>;

/**
 * The type above follows from this, so a key added here reaches the screens' props. A missing text
 * is "", and a missing list is empty.
 */
export const readSiteData = (data: UnknownRecord) => ({
  banner: readEntries(data.banner, "pic", "text1", "text2", "url"),
  videoList: readEntries(data.videoList, "pic", "src"),
  quality: readEntries(data.quality, "types", "pic", "title", "desc", "url"),
  partner: readEntries(data.partner, "pic", "title", "desc"),
  erweima: readEntries(data.erweima, "pic", "title"),
});

export const image = (name: string) => `${allianceImages}/${name}.svg`;
