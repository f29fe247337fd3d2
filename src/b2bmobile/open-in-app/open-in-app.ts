/*
 * Starts the library as soon as the bundle loads: it reads the environment, adds the widgets'
 * styles, captures the scene and then asks for the strategy. `init` runs only if a configuration
 * comes back.
 */
import { element } from "../../shared/markup";
import { captureSceneInfo, loadClickRecord } from "../app-links/scene";
import { isInAppContainer, spmKeys } from "../common/page";
import { type GourdEnv, readEnvironment } from "./environment";
import { createGourd } from "./gourd";
import { buildStrategyConfig } from "./strategy";
import bottomButtonStyles from "./widgets/bottom-button.css?inline";
import cornerButtonStyles from "./widgets/corner-button.css?inline";
import dialogStyles from "./widgets/dialog.css?inline";

async function start(page: GourdEnv) {
  const isFramedSignIn = page.pageSpmKey === spmKeys.login && page.query.isIframe === "true";
  const isSecondCopy = window.$gourd || window.callAppHasInit;
  if (isInAppContainer() || isFramedSignIn || page.query.notUseEvoke === "true" || isSecondCopy) return;
  const gourd = createGourd(page);
  // Set before the wait for the strategy, so that a second copy loaded meanwhile sees it and
  // stops.
  window.$gourd = gourd;
  const config = await buildStrategyConfig(gourd, page);
  if (config) gourd.init(config);
}

const page = readEnvironment();
window.$gourdConfig ??= {};
for (const css of [dialogStyles, cornerButtonStyles, bottomButtonStyles]) {
  document.head.append(element("style", {}, css));
}
loadClickRecord();
// Comes before `start`, whose links carry the scene.
captureSceneInfo(page);
start(page).catch(console.error);
