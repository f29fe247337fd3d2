import { asRecord, valueAt } from "../../../shared/values/objects";
import { moduleKey } from "../../page-document";
import type { Draft } from "../types";

/** Keeps its title in its data, not in its settings. */
const imageNavigation = "@orvq/pmod-mosaiko-act-imgnav4-990x40";

/** The first screen lists the floors of the whole page, for its navigation. */
export function listFloorTitles(draft: Draft) {
  if (!draft.isFirstScreen) return;
  draft.allUI = [];
  for (const module of draft.modules) {
    const id = moduleKey(module);
    const imageTitle = module.fullName === imageNavigation && valueAt(draft.data, id, "item", "imgTitle");
    if (imageTitle) {
      module.mosaikoSettings = {
        floorTitleEnable: true,
        floorTitle: imageTitle,
        mosaikoFloorTitle: imageTitle,
      };
    }
    const olderSettings = asRecord(module.mosaikoSettings);
    const { floorTitleEnable, floorTitle } = module.settings ?? olderSettings;
    if (!floorTitleEnable || !floorTitle) continue;
    const title = module.settings?.floorTitle || olderSettings.mosaikoFloorTitle || floorTitle;
    draft.allUI.push({ elevator: String(title), elevatorid: id });
  }
}
