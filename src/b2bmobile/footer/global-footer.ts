/*
 * Starts the footer: loads the click record, then reads the page once and loads the assets for it.
 */
import { loadClickRecord } from "../app-links/scene";
import { readFooterPage } from "./context";
import { loadFooterAssets } from "./start";

loadClickRecord();
loadFooterAssets(readFooterPage()).catch(console.error);
