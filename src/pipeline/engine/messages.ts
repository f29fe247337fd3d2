import type { PageDocument } from "../../pagedata/api";
import type { ModuleRow } from "../../render/api";
import type { UnknownRecord } from "../../shared/values/objects";
import type { PageDataRequestOptions } from "../page-data/request/page-data-request";
import type { Stamps, TimingFormatter, TimingRecord } from "../performance/first-screen-record";

// What abilities say to each other. An ability of another area adds its rows by `declare module`.

/** The hooks in the order in which they fire, with their payloads. */
export interface HookPayloads {
  pageDataBeforeFirstScreen: undefined;
  /** The first screen is in hand and not yet stored; handlers may change it. */
  pageDataAfGetFirstScreenDataBfStore: PageDocument;
  /** The markup that came with the first screen's data is in the page. */
  afterSsrRender: undefined;
  pageDataAfterFirstScreen: { isPrefetch: boolean; hasFailApp: boolean; prefetchType?: string };
  "pageSpm.beforeSend": undefined;
  "pageSpm.afterSend": undefined;
  beforeModuleLoader: undefined;
  afterModuleLoader: undefined;
  beforeModuleRender: undefined;
  /** On the server it carries the page's tree. */
  afterModuleRender: { component: unknown } | undefined;
  pageDataBeforeFellowScreen: undefined;
  pageDataAfterFellowScreen: undefined;
}

export type HookName = keyof HookPayloads;

/** Events of `context.event`, with their payloads. */
export interface BusEvents {
  /** A module has come into view; the payload is its first row. */
  "Render.Module.onAppear": ModuleRow;
  "perflog.init": { format?: TimingFormatter } | undefined;
  "perflog.addFormat": { format?: TimingFormatter } | undefined;
  "perflog.send": { data: TimingRecord; stamp?: Stamps };
}

/** What plugins offer through `define`. Each is there only on pages that declare its plugin. */
export interface DefinedFunctions {
  getJumbrelDataFromAbilityPageData(
    overrides?: PageDataRequestOptions,
    params?: UnknownRecord,
  ): Promise<PageDocument>;
  getBottomDataFromAbilityPageData(url?: string): Promise<PageDocument>;
}
