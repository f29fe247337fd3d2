/*
 * Looks up each `id.key` path of the screen's data in the lists that came with it, and writes the
 * resulting map of marks onto the module object in place.
 */
import { dataModuleId, type Screen } from "../../../pagedata/api";
import { isTrue } from "../../../shared/values/flags";

/** Notes on each module which of its data is fallback data, and of which kind. */
export function markFallbackData(screen: Screen, marksEveryModule?: boolean) {
  const isWholeScreen = isTrue(screen.isBottomData);
  const { serverBottomApp = [], failApp = [] } = screen;
  // Nothing here is fallback data, so modules stay without `bottomStatus` even under
  // `marksEveryModule`.
  if (!isWholeScreen && !serverBottomApp.length && !failApp.length) return;
  screen.data ??= {};
  for (const module of screen.modules) {
    const id = String(dataModuleId(module));
    const marks: Record<string, string> = {};
    for (const key of Object.keys(screen.data[id] ?? {})) {
      const path = `${id}.${key}`;
      // The whole screen outranks the lists, and a path in both lists gets the server's mark.
      if (isWholeScreen) marks[key] = "screen-fe-bottom";
      else if (serverBottomApp.includes(path)) marks[key] = "single-tag-server-bottom";
      else if (failApp.includes(path)) marks[key] = "single-tag-fe-bottom";
    }
    if (marksEveryModule || Object.keys(marks).length) module.bottomStatus = marks;
  }
}
