import { whenLoaded } from "../../shared/page-ready";
import { initMenuTree } from "./outline";
import { initDialog } from "./reminder";

whenLoaded(() => {
  initDialog();
  initMenuTree();
});
