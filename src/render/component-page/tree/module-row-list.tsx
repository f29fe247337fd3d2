/*
 * Draws rows through their module classes and remembers the elements by position between renders.
 * On the next render a position whose row object and last-row state are unchanged hands back its
 * old element; the others go through drawRow, which builds the module's props. Rows are therefore
 * compared by identity, and a changed row needs a new object to be drawn again.
 */
import { containerModuleId } from "../../../pagedata/api";
import { type ComponentType, Fragment, Guard, h, useRef, type VNode } from "../../../platform/components";
import { asRecord } from "../../../shared/values/objects";
import { TrackerLink } from "../../components/tracker-link";
import type { PageRow } from "../../rows/module-row";
import type { ComponentModuleProps, SharedModuleProps } from "../module-props";

export interface RowsProps {
  rows: PageRow[];
  shared: SharedModuleProps;
}

/**
 * What the next render compares with: the row and isLast as they were when the element was made.
 */
interface DrawnRow {
  row: PageRow;
  isLast: boolean;
  element: VNode;
}

/**
 * A renewed row "m1" gets the key "m1-renewed", so its module is mounted afresh instead of
 * updated.
 */
export const rowKey = ({ rowId, isRenewed }: PageRow) => (isRenewed ? `${rowId}-renewed` : rowId);

/**
 * With a cellLength of 3 the last rowIndex is 2. Without a cellLength the module counts as one
 * row, and row 0 is the last.
 */
const isLastRow = ({ rowIndex, moduleInfo }: PageRow) => rowIndex === (moduleInfo.cellLength ?? 1) - 1;

/** Rows as their modules' elements. A row that stays what and where it was keeps its element, and isn't rendered again. */
export function ModuleRowList({ rows, shared }: RowsProps) {
  const drawn = useRef<DrawnRow[]>([]);
  // A list that got shorter reuses nothing: going from four rows to three draws all three again.
  const reusable = rows.length < drawn.current.length ? [] : drawn.current;
  drawn.current = rows.map((row, position) => {
    const before = reusable[position];
    const isLast = isLastRow(row);
    // isLast is compared apart from the row, because cellLength can change inside the same
    // moduleInfo. Row 1 of 2 is last, but no longer once cellLength is 3. A reused element also
    // keeps the shared props it was drawn with.
    return before?.row === row && before.isLast === isLast
      ? before
      : { row, isLast, element: drawRow(row, shared) };
  });
  return <Fragment>{drawn.current.map(({ element }) => element)}</Fragment>;
}

/**
 * Expects a row with a moduleClass, which PageApp ensures by dropping the others. A split row gets
 * its own rowData, and an unsplit one the whole module's data. Only row 0 brings the exposure
 * marker, so a module of many rows has one.
 */
function drawRow(row: PageRow, shared: SharedModuleProps) {
  const { rowId, rowIndex, moduleInfo, splitResult } = row;
  const Module = row.moduleClass as ComponentType<ComponentModuleProps>;
  const moduleId = containerModuleId(moduleInfo);
  return (
    <Fragment key={rowKey(row)}>
      {rowIndex === 0 && (
        <ModuleExposureMarker spm={`${shared.pageInfo?.spma}.${shared.pageInfo?.spmb}.${moduleId}`} />
      )}
      <Guard resetKey={row}>
        <Module
          {...shared}
          id={rowId}
          dataSpm={rowId}
          spm={rowId}
          moduleId={moduleId}
          index={moduleInfo.index ?? 0}
          rowIndex={rowIndex}
          name={moduleInfo.name ?? ""}
          data={asRecord(splitResult?.rowData ?? moduleInfo.data)}
          dataConfig={moduleInfo.dataConfig}
          theme={moduleInfo.theme ?? moduleInfo.meta ?? {}}
          config={moduleInfo.config ?? {}}
          cellLength={moduleInfo.cellLength}
          isFirstCell={rowIndex === 0}
          isLastCell={isLastRow(row)}
        />
      </Guard>
    </Fragment>
  );
}

/** A speck in the module's corner, whose exposure stands for the module's. */
function ModuleExposureMarker({ spm }: { spm: string }) {
  // Absolute, so it takes no room among the rows; in a ModuleCell it is placed against that cell's
  // relative position.
  return (
    <TrackerLink
      style={{ position: "absolute", width: 2, height: 2, top: 0, left: 0 }}
      data-track-type="exp"
      data-track-params={{ trackInfo: `/hippalon.module.exp-----spm=${spm}-----GET` }}
    />
  );
}
