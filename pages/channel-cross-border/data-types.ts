// The modules that only this channel has; all others are the campaign page's.
import type { Goods } from "../shared/module-data";

export interface ModuleDataTypes {
  /** The page's name, and the way to the search. */
  "@orvq/pmod-channel-header": { title: string; search: { hint: string; link: string } };
  /** The first tab shows the page's own cards; each of the others a page of its own. */
  "@orvq/pmod-channel-tabs": { tabs: Tab[] };
  /** One card of the card flow. */
  "@orvq/pmod-goods-card": { goods: Goods };
}

export interface Tab {
  title: string;
  url?: string;
}

export interface ModuleProps<Name extends keyof ModuleDataTypes> {
  data: ModuleDataTypes[Name];
  /** The module's index in its block. */
  floorIndex: number;
}
