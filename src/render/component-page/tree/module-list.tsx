/*
 * Lays the page's rows out in one scrolling list and turns what happens there into window events.
 * Rows are first grouped into cells; each cell becomes a plain or a sticky container, and
 * ModuleRowList draws the rows inside it. Spacers above and below take their heights from the
 * query. After the first render that has rows, the list announces itself once and, if the window
 * asks for it, attaches the pull-to-refresh widget.
 */
import { containerModuleId } from "../../../pagedata/api";
import { type ComponentType, h, useLayoutEffect, useRef, View } from "../../../platform/components";
import { Cell, Header, RecyclerView } from "../../../platform/components/scrolling";
import { fireWindowEvent } from "../../../platform/window-events";
import { inNativeEngine } from "../../../shared/runtime";
import { asString, type UnknownRecord } from "../../../shared/values/objects";
import type { pullToRefresh } from "../../components/pull-to-refresh";
import type { PageRow } from "../../rows/module-row";
import { floorTitleName } from "../floor-title-rows";
import { ModuleRowList, type RowsProps, rowKey } from "./module-row-list";

interface ModuleListProps extends RowsProps {
  /** The page's query. */
  query?: UnknownRecord;
  PullRefresh?: ComponentType<{ onRefresh(): void }>;
}

const listId = "recyclerview";

/** The scrolling body of the page. Its scroll events reach the modules as window events. */
export function ModuleList({ rows, shared, query = {}, PullRefresh }: ModuleListProps) {
  const isAnnounced = useRef(false);
  useLayoutEffect(() => {
    // The effect has no dependency list and so runs after every render. An empty first render
    // leaves the flag unset, so the announcement waits for rows and then happens once.
    if (isAnnounced.current || !rows.length) return;
    isAnnounced.current = true;
    window.dispatchEvent(new Event("onFirstScreenDomReady"));
    if (window.__useCustomPullRefresh === true) startPullToRefresh();
  });

  return (
    <RecyclerView
      id={listId}
      style={{ position: "relative", flex: "1 1 auto", minHeight: 0 }}
      onScroll={(event) => fireWindowEvent("onListScroll", event)}
      onEndReached={(event) => fireWindowEvent("onListEndReached", event)}
    >
      {PullRefresh && <PullRefresh onRefresh={() => {}} />}
      {/* Apps whose bars lie over the page ask for room in the query. */}
      <Spacer heightPx={query.hckj_phone_ear_height} color={asString(query.hckj_phone_ear_color)} />
      {groupIntoCells(rows).map((cellRows) => {
        // The first row speaks for its whole cell: it decides the container and gives the key, so
        // a renewed first row mounts a new container.
        const [first] = cellRows;
        const Container = isSticky(first) ? StickyModuleHeader : ModuleCell;
        return <Container key={rowKey(first)} rows={cellRows} shared={shared} />;
      })}
      <Spacer heightPx={query.hckj_tab_bar_height} />
    </RecyclerView>
  );
}

/**
 * Does nothing where the page has no loader. The list is looked up when the widget arrives, as it
 * may be gone by then.
 */
function startPullToRefresh() {
  window.require?.(["@orvq/pcom-pull-to-refresh/index"], (widget: { default: typeof pullToRefresh }) => {
    const list = document.getElementById(listId);
    if (list) widget.default(list, { onRefresh: () => location.reload() });
  });
}

function Spacer({ heightPx, color }: { heightPx: unknown; color?: string }) {
  // "88" becomes 88px. A missing value or "88px" gives NaN, which like 0 leaves the cell empty.
  const height = Number(heightPx);
  return (
    <Cell>
      {!!height && <View style={{ height: `${height}px`, backgroundColor: color || "transparent" }} />}
    </Cell>
  );
}

/**
 * Never empty, so the first row can be read without a check.
 */
type CellRows = [PageRow, ...PageRow[]];

const isSticky = ({ moduleClass }: PageRow) => moduleClass?.moduleRenderMode === "header";

/** A module's rows share a cell, except where the native engine recycles cells. */
function groupIntoCells(rows: PageRow[]) {
  const cells: CellRows[] = [];
  for (const row of rows) {
    const cell = cells[cells.length - 1];
    // Rows join only a cell that began with row 0 of the same moduleInfo object. Rows 0, 1 and 2
    // of one module share a cell, and row 0 of the next opens another; a cell that begins with row
    // 3 takes no further rows.
    const continuesModule = cell?.[0].moduleInfo === row.moduleInfo && cell[0].rowIndex === 0;
    // A sticky row gets a cell to itself, since the whole cell becomes the header.
    if (continuesModule && !isSticky(row) && !inNativeEngine) cell.push(row);
    else cells.push([row]);
  }
  return cells;
}

interface CellProps extends RowsProps {
  rows: CellRows;
}

/** Styles, modules and the page logger find a module by these. */
function containerAttributes([{ moduleInfo }]: CellRows) {
  const { name, fullName, version } = moduleInfo;
  const id = containerModuleId(moduleInfo);
  // Floor titles go without the class, so styles and lookups that go by it pass them over.
  const className = fullName === floorTitleName ? undefined : "mui-mosaiko-module";
  return { id, className, "data-spm": id, "mod-name": name || fullName, "data-version": version };
}

function ModuleCell(props: CellProps) {
  return (
    <Cell {...containerAttributes(props.rows)} style={{ position: "relative" }}>
      <ModuleRowList {...props} />
    </Cell>
  );
}

/**
 * The events carry no detail: listeners learn that a header stuck or came loose, but not which
 * one.
 */
function StickyModuleHeader(props: CellProps) {
  return (
    <Header
      {...containerAttributes(props.rows)}
      onSticky={() => window.dispatchEvent(new Event("headerSticky"))}
      onUnsticky={() => window.dispatchEvent(new Event("headerUnsticky"))}
    >
      <ModuleRowList {...props} />
    </Header>
  );
}
