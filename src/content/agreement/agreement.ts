/*
 * Once the page has loaded, sets up the notice of changes and then the outline.
 */
import { whenLoaded } from "../../shared/async/page-ready";
import { initMenuTree } from "./outline";
import { initDialog } from "./reminder";

whenLoaded(() => {
  initDialog();
  initMenuTree();
});
