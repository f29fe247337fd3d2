import { isTrue } from "../../shared/values/flags";
import { asString } from "../../shared/values/objects";
import type { Screen } from "../read-document";
import type { PageCtx } from "./types";

/** Refuses the screen of another page than the one that the URL names. */
export function checkPagePath({ pageUrlParams }: Pick<PageCtx, "pageUrlParams">, { pageInfo }: Screen) {
  if (!pageInfo || pageInfo.noCheckPagePath || pageInfo.createPlatform === "ark-act") return;
  const pid = asString(pageUrlParams.zvh_pid);
  const path = asString(pageInfo.path);
  if (pid && path && !isPathOf(pid, path)) throw new Error("data path pid not equal with url pid");
}

/** "/act/sale/home-phone" is the path of "home-phone" and of "sale/home". */
function isPathOf(pid: string, path: string) {
  const [name = "", folder] = path.split("/").reverse();
  const depth = pid.split("/").length;
  if (depth === 1) return pid === name;
  if (depth > 2) return false;
  const plainName = name.replace("-phone", "").replace("-native", "");
  return !folder || !plainName || pid === `${folder}/${plainName}`;
}

/** Whether the screen was made for another version of the page than its shell. Fallbacks are taken as they are. */
export function hasOtherSchema({ schemaVersion }: PageCtx, { isBottomData, pageInfo }: Screen) {
  return (
    !isTrue(isBottomData) && typeof schemaVersion === "string" && schemaVersion !== pageInfo?.schemaVersion
  );
}
