// What the shells of pages with a snapshot have inline.

import type show from "./screen-snapshot/show-snapshot.ts";
import snapshotScript from "./screen-snapshot/show-snapshot.ts?inline";

export const showSnapshot = snapshotScript<typeof show>;

export const snapshotStyles =
  "#snapshot{position:absolute;top:0;left:0;z-index:2;width:100%;height:100vh;overflow:hidden;" +
  "background-color:#f2f2f2;opacity:1;transition:opacity .1s}" +
  "#snapshot.hide{opacity:0;pointer-events:none}#snapshot *{box-shadow:none!important}";
