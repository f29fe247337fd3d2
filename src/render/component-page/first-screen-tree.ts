// Published for the server renderer, which has neither `window` nor `document`.
import type { PageDocument } from "../../pagedata/api";
import { h } from "../../platform/components";
import "../driver/component-driver";
import type { Foreign } from "../../shared/foreign";
import type { UnknownRecord } from "../../shared/values/objects";
import { serverBudget } from "./first-screen-budget";
import { FloorTitleRows } from "./floor-title-rows";
import { RowManager } from "./row-manager";
import { PageApp } from "./tree/page-app";

/** The tree of a page's first screen. `exports` are those of its modules, with gaps for modules that are missing. */
export default function firstScreenTree(screen: PageDocument, exports: Foreign[], query: UnknownRecord) {
  const { modules = [], data, pageInfo, sysInfo, allUI, hasMoreModules } = screen;
  const moduleManager = new RowManager();
  moduleManager.number(modules);
  const [rows, emptyRowModIds] = moduleManager.getRenderRows(
    modules,
    exports,
    data,
    pageInfo,
    sysInfo,
    serverBudget,
  );
  return h(PageApp, {
    modRows: new FloorTitleRows().parse(rows, pageInfo?.theme),
    pageInfo,
    allUI,
    hasMoreModules,
    emptyRowModIds,
    pageUrlObj: { params: query },
    disablePullRefresh: true,
    isSSring: true,
  });
}
