import {
  type FailedSlot,
  failedPaths,
  failedSlots,
  type PageDocument,
  requestSlot,
} from "../../../pagedata/api";
import { withTimeout } from "../../../shared/async/with-timeout";
import { onServer } from "../../../shared/runtime";
import { asRecord } from "../../../shared/values/objects";
import type { AbilityContext } from "../../engine/ability-context";
import { pushTubeError } from "../../shared/tube-error";

const slotClient = { fullName: "@orvq/pcom-dynamic", entry: "/index" };
/** On a slow line it comes late. Only its own modules wait for it. */
const clientTimeoutMs = 20_000;
/** As long as a slot may take. Modules that have their data don't wait longer for the others, nor for the client. */
const patienceMs = 2000;

export const hasFailedData = (screen: PageDocument) => failedPaths(screen).length > 0;

/** Fills the slots that the service could not fill from their fallback files. Never rejects. */
export function refillFailedData(context: AbilityContext, screen: PageDocument) {
  async function loadClient() {
    // Such a module is left out of the server's markup; the page refills it.
    if (onServer) throw new Error("the server fills no slots");
    return (await context.module.fetch([slotClient], clientTimeoutMs))[slotClient.fullName];
  }

  async function refill({ moduleId, key, moduleData, tag }: FailedSlot) {
    pushTubeError({
      code: "tubes_data-ability_hasFailApp",
      message: `${moduleId}.${key} request failed in jumbrel request!`,
      data: [asRecord(tag.__data_param).appId, screen.traceId, moduleId, key],
    });
    const { resId, data } = (await requestSlot(loadClient, tag, { directUseBackup: true })) ?? {};
    if (!asRecord(data).length) {
      moduleData._hiddenData = true;
      pushTubeError({
        code: "tubes_data-ability_failAppFailed",
        message: `${resId} request failed in resId request!`,
        data: [moduleId, key],
      });
    }
    moduleData[key] = data;
  }

  return Promise.all(failedSlots(screen).map(refill));
}

/**
 * Refills a screen that is about to be shown. Modules that take longer are `pageData.incomplete` for the time, and
 * follow in a pass of their own.
 */
export async function completeScreen(context: AbilityContext, screen: PageDocument) {
  const { store, tube, run } = context;
  const ids = failedSlots(screen).map(({ moduleId }) => moduleId);
  const refill = refillFailedData(context, screen).then(() => true);
  if (!tube.rerun || (await withTimeout(refill, patienceMs, () => false)) || run?.isOver) return refill;

  const setIncomplete = (ofScreen: string[]) => {
    const others = (store.get("pageData.incomplete") ?? []).filter((id) => !ids.includes(id));
    store.set("pageData.incomplete", [...others, ...ofScreen]);
  };
  setIncomplete(ids);
  refill.then(() => {
    if (!run?.isOver) tube.rerun?.(() => setIncomplete([]));
  });
}
