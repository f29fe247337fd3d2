import { loadClickRecord } from "../app-links/scene";
import { captureContext } from "./context";
import { loadFooterAssets } from "./start";

captureContext();
loadClickRecord();
loadFooterAssets().catch(console.error);
