/*
 * Puts the utilities on the window first, then starts the page.
 */
import { startPage } from "../page/start";
import { createUtils } from "../utils";

window.wardeloPunish = { utils: createUtils() };
startPage();
