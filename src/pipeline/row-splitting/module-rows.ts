import type { ModuleId } from "../../pagedata/api";
import type { ModuleRow } from "../../render/api";
import { hasOwn } from "../../shared/values/objects";

/** The blocks of a page: the word by which a module asks for one, to the name of its row list. */
export type BlockTable = Record<string, BlockName>;

/** Those that every page has. Only their modules get floor titles. */
export const commonBlocks = {
  background: "backgroundModList",
  top: "headerModList",
  default: "bodyModList",
  bottom: "footerModList",
} as const;

export const crossBorderBlocks = {
  background: "backgroundModList",
  headblock: "headBlockModList",
  top: "headerModList",
  default: "bodyModList",
  centerTabBar: "centerTabBarModList",
  cardFlow: "cardModList",
  cardFlowFooter: "cardFooterModList",
  bottom: "footerModList",
} as const;

type BlockName = (typeof crossBorderBlocks)[keyof typeof crossBorderBlocks];

/** The page's rows by the block that shows them, as the store holds them in `moduleRows`. */
export interface ModuleRows extends Partial<Record<BlockName, ModuleRow[]>> {
  bodyModList: ModuleRow[];
  /** Modules without rows: they have nothing to show, or their code is not there (yet). */
  emptyRowModIds: (ModuleId | undefined)[];
  /** Rows of the list body that wait until the first screen is rendered. */
  pendingBodyRows: ModuleRow[];
}

const bookkeeping = ["emptyRowModIds", "pendingBodyRows"];

export function createModuleRows(blocks: BlockTable): ModuleRows {
  const lists: Record<string, ModuleRow[]> = {};
  // The tab bar's list is there only on pages that have one.
  for (const name of Object.values(blocks)) if (name !== "centerTabBarModList") lists[name] = [];
  return { ...lists, bodyModList: [], emptyRowModIds: [], pendingBodyRows: [] };
}

/** The name of the list for a position word; the body's for one that the page doesn't know. */
export const blockAt = (blocks: BlockTable, position: unknown): string =>
  (hasOwn(blocks, String(position)) && blocks[String(position)]) || "bodyModList";

/** The row list of that name, created when missing. Page data may name lists of its own, but no other member. */
export function listNamed(rows: ModuleRows, name: string): ModuleRow[] {
  if (bookkeeping.includes(name) || name in Object.prototype) return rows.bodyModList;
  if (!hasOwn(rows, name)) Reflect.set(rows, name, []);
  return Reflect.get(rows, name);
}

export const listsOf = (rows: ModuleRows) =>
  Object.keys(rows)
    .filter((name) => !bookkeeping.includes(name))
    .map((name) => listNamed(rows, name));

/** Appends the pending rows to those already shown; false when there were none. */
export function releasePendingRows(rows: ModuleRows) {
  const pending = rows.pendingBodyRows;
  rows.bodyModList.push(...pending);
  rows.pendingBodyRows = [];
  return pending.length > 0;
}
