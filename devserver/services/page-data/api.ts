import type { PageKind } from "../../../build/published.ts";
import type { PageDocument } from "../../../src/pagedata/api.ts";

declare module "../../server/service.ts" {
  interface Service {
    /** Pages that the page-data service knows: through the gateway, the app's prefetch and fallback documents. */
    dataPages?: DataPage[];
    /** What the recommendation service puts into slots, by slot id: through all its APIs and as fallback files. */
    slots?: Record<string, unknown[]>;
  }
}

export interface DataPage {
  host: string;
  path: string;
  /**
   * The whole page, as `#local-page-info` would hold it: `pageInfo`, all `modules`, and their `data` with tags
   * where slots belong. Further members go into the first screen as they are.
   */
  describe(device: string): PageDocument | Promise<PageDocument>;
  /** Default: 4. */
  modulesPerScreen?: number;
  /** Slots that the service fails to fill: their tags stay, and `failApp` names them. */
  failingSlots?: string[];
  /** Chooses among releases for the seed, which the service makes unless the page describes one. */
  pageKind?: PageKind;
}

/** A test's own pages: `marketplace.state(AddedDataPages).add(page)`. They go before those of the services. */
export class AddedDataPages extends Set<DataPage> {}

export { slotTag } from "./slots.ts";
