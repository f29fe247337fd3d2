import { containerModuleId } from "../../../pagedata/api";
import { h } from "../../../platform/components";
import type { ModuleRow } from "../../../render/api";
import { groupByModule, type RowGroup } from "../module-groups";
import type { ModuleProps } from "../module-row";
import { ModuleGroup } from "./module-group";

/** One module in its block. */
export interface Group {
  rows: RowGroup;
  moduleProps: ModuleProps;
}

/** What all modules of a page get. */
export type PageProps = Omit<ModuleProps, "type">;

export function groupsOf(
  rows: ModuleRow[] | undefined,
  page: PageProps,
  renderBlock: string,
  type = "cell",
): Group[] {
  return groupByModule(rows ?? []).map((group, floorIndex) => ({
    rows: group,
    moduleProps: { ...page, type, floorIndex, renderBlock, pageTabIndex: group[0].pageTabIndex },
  }));
}

/** Keyed by id alone, so that modules keep their state when a late one is inserted above them. */
export const show = (groups: Group[]) =>
  groups.map(({ rows, moduleProps }) => (
    <ModuleGroup key={containerModuleId(rows[0].moduleInfo)} moduleList={rows} moduleProps={moduleProps} />
  ));
