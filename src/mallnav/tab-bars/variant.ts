import type { TabSetting } from "./stored-settings";

export type TabBarId = "lmg-website-tabbar" | "lmg-shop-tabbar";

/** What sets the website's tab bar apart from a shop's. */
export interface Variant {
  id: TabBarId;
  storageKeys: { center: string; tabs: string };

  /** Among so many tabs: which one may be the centre tab already, and before which a new one goes. */
  centerIndexes(tabCount: number): { existing: number; insertBefore: number };
  newCenterClass: string;
  /** What a centre tab gets beyond its icon, label and link. */
  markCenterTab(tab: HTMLElement, setting: TabSetting): void;
  updateNormalTab(tab: HTMLElement, setting: TabSetting, isActive: boolean): void;

  /** Is this page the channel's home page? */
  isHome(): boolean;
  leadsHome(tab: HTMLElement, url: string): boolean;
  /** A query pair that every tab's URL gets. */
  extraQuery?: string;
  /** Deals with a tap that is no move within the channel, and then returns true. */
  interceptTap(tab: HTMLElement, event: Event, ishome: boolean): boolean;
  /** The page is part of a mini-program. */
  isMiniApp?: boolean;
  beforeNavigate?(): void;
}
