import { element } from "../../shared/markup";
import { captureSceneInfo, loadClickRecord } from "../app-links/scene";
import { isInAppContainer, page, spmKeys } from "../common/page";
import { resetConfig } from "./config";
import { captureEnvironment } from "./environment";
import { gourd } from "./gourd";
import { buildStrategyConfig } from "./strategy";
import bottomButtonStyles from "./widgets/bottom-button.css?inline";
import cornerButtonStyles from "./widgets/corner-button.css?inline";
import dialogStyles from "./widgets/dialog.css?inline";

async function start() {
  const isFramedSignIn = page.pageSpmKey === spmKeys.login && page.query.isIframe === "true";
  const isSecondCopy = window.$gourd || window.callAppHasInit;
  if (isInAppContainer() || isFramedSignIn || page.query.notUseEvoke === "true" || isSecondCopy) return;
  window.$gourd = gourd;
  const config = await buildStrategyConfig();
  if (config) gourd.init(config);
}

captureEnvironment();
resetConfig();
window.$gourdConfig ??= {};
for (const css of [dialogStyles, cornerButtonStyles, bottomButtonStyles]) {
  document.head.append(element("style", {}, css));
}
loadClickRecord();
captureSceneInfo();
start().catch(console.error);
