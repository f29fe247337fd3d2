/*
 * Holds the state of a component page and draws its four blocks: background, top, scrolling list
 * and bottom. The first props serve until updateData stores newer ones; from then on several
 * fields are read from the latest update, with the first props as fallback. The same update feeds
 * the elevator manager, whose entries become state here and reach the modules through the shared
 * props. An error type replaces the whole page.
 */
import type { ElevatorEntry, Flag, ModuleId, PageInfo } from "../../../pagedata/api";
import {
  type ComponentType,
  createContext,
  h,
  type Ref,
  useImperativeHandle,
  useState,
} from "../../../platform/components";
import type { DeviceLevel } from "../../../shared/apps/device-level";
import { globalScope } from "../../../shared/runtime";
import type { Url } from "../../../shared/urls/url";
import { asArray, isObject } from "../../../shared/values/objects";
import { FloorTitle } from "../../components/floor-title";
import { PageError } from "../../components/page-error";
import { ElevatorListManager } from "../../elevator/component-page-elevator";
import type { ModuleClass, PageRow } from "../../rows/module-row";
import { floorTitleName } from "../floor-title-rows";
import type { SharedModuleProps } from "../module-props";
import { ModuleList } from "./module-list";
import { ModuleRowList } from "./module-row-list";
import { isPC, PageBackground, PageContainer } from "./page-container";

export interface PageProps {
  modRows?: PageRow[];
  pageInfo?: PageInfo;
  devicePerf?: DeviceLevel;
  allUI?: ElevatorEntry[];
  /** Modules that gave no row. */
  emptyRowModIds?: (ModuleId | undefined)[];
  hasMoreModules?: Flag;
  /** These rows replace those of the stored first screen. */
  hasFsDataCache?: boolean;
  PullRefresh?: ComponentType<{ onRefresh(): void }>;
  disablePullRefresh?: boolean;
  pageUrlObj?: Partial<Url>;
  isHydrating?: boolean;
  isSSring?: boolean;
}

export interface PageHandle {
  updateData(props: PageProps): void;
  showErrorPage(type?: string): void;
}

declare global {
  interface Window {
    __vyxaAppContext?: unknown;
    __isHydrating?: boolean;
  }
}

const context = createContext(undefined);
// Published while this module loads, so code that reads the context from the global scope must run
// after it.
globalScope.__vyxaAppContext = context;

/**
 * One manager for the module, not one per PageApp: its inited state outlives an unmounted page.
 */
const elevator = new ElevatorListManager();

/** The root of a component page. It is rendered once; all that follows comes through its handle. */
export function PageApp({ ref, ...first }: PageProps & { ref?: Ref<PageHandle> }) {
  // Each update replaces the one before and is not merged with it. An update without modRows
  // brings back the first props' rows, not those of the previous update.
  const [latest, setLatest] = useState<PageProps>({});
  const [errorType, setErrorType] = useState("");
  const [floors, setFloors] = useState<ElevatorEntry[]>([]);

  // The handle is made once. That works because it uses only state setters, the module's elevator
  // and its own arguments, none of which go stale.
  useImperativeHandle(
    ref,
    () => ({
      updateData(props) {
        const { pageInfo, allUI, emptyRowModIds, hasFsDataCache } = props;
        setLatest(props);
        elevator.updateModuleList(asArray(pageInfo?.components ?? pageInfo?.modules).filter(isObject));
        // Entries are initialised by the first update that brings some. Later ones are ignored
        // unless hasFsDataCache says they replace the stored set, in which case a missing allUI
        // counts as an empty list.
        if (!elevator.inited && allUI?.length) {
          elevator.initAllUI(allUI, setFloors);
          setFloors(allUI);
        } else if (hasFsDataCache) {
          elevator.replaceAllUI(allUI ?? []);
          setFloors(allUI ?? []);
        }
        // Comes last so that its result wins over the floors set just above in the same update.
        if (emptyRowModIds?.length) setFloors(elevator.handleEmptyModuleRows(emptyRowModIds));
      },
      // A call without a type changes nothing. Nothing here resets the type, so the error page
      // stays once shown.
      showErrorPage: (type) => type && setErrorType(type),
    }),
    [],
  );

  const isHydrating = latest.isHydrating ?? first.isHydrating ?? false;
  // Written during render, before the modules below are rendered, so they can read the current
  // value.
  globalScope.__isHydrating = isHydrating;
  const pageInfo = latest.pageInfo ?? first.pageInfo;
  const spmId = `${pageInfo?.spma}.${pageInfo?.spmb}`;
  // Stands after all the hooks, so their order is the same with and without an error.
  if (errorType) return <PageError type={errorType} spm-id={spmId} />;

  // The theme is taken whole: if the latest pageInfo has one, the first theme's properties no
  // longer count.
  const { backgroundColor, backgroundImageUrl } = latest.pageInfo?.theme ?? first.pageInfo?.theme ?? {};
  const imageUrl = isPC ? undefined : backgroundImageUrl;
  // The colour shows only where no image does. With both set, a phone gets the image on
  // transparent, and a PC, which drops the image, gets the colour.
  const style = { backgroundColor: (!imageUrl && backgroundColor) || "transparent" };
  const blocks = sortIntoBlocks(latest.modRows ?? first.modRows);
  const shared: SharedModuleProps = {
    pageInfo,
    deviceLevel: latest.devicePerf,
    allUI: floors.length ? floors : (first.allUI ?? []),
    isHydrating,
    isSSring: first.isSSring ?? false,
    context,
  };
  // The query and the pull-to-refresh settings are read from the first props, so updateData can't
  // change them.
  return (
    <PageContainer style={style} spm-id={spmId} append="tree">
      <PageBackground url={imageUrl} />
      <ModuleRowList rows={blocks.background} shared={shared} />
      <ModuleRowList rows={blocks.top} shared={shared} />
      <ModuleList
        rows={blocks.list}
        shared={shared}
        query={first.pageUrlObj?.params}
        PullRefresh={first.disablePullRefresh ? undefined : first.PullRefresh}
      />
      <ModuleRowList rows={blocks.bottom} shared={shared} />
    </PageContainer>
  );
}

/**
 * Keeps the rows' order within each block. A position other than the three named ones, or none,
 * means the list.
 */
function sortIntoBlocks(rows: PageRow[] = []) {
  const blocks: Record<"background" | "top" | "list" | "bottom", PageRow[]> = {
    background: [],
    top: [],
    list: [],
    bottom: [],
  };
  for (const row of rows) {
    // Floor title rows without a class get the built-in one. It is set on the row itself, since a
    // copy would be a new object and ModuleRowList would draw it again on each render.
    if (row.moduleInfo?.fullName === floorTitleName) row.moduleClass ??= FloorTitle as ModuleClass;
    if (!row.moduleInfo || !row.moduleClass) continue;
    const position = row.moduleClass.modulePosition;
    blocks[position === "background" || position === "top" || position === "bottom" ? position : "list"].push(
      row,
    );
  }
  return blocks;
}
