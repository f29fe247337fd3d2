import { dataModuleId, type PageDocument } from "../shared/page-data";

/** Notes on each module which of its data came from a backup, and from which. */
export function markBackups(document: PageDocument) {
  const isWholeScreen = String(document.isBottomData) === "true";
  const { serverBottomApp = [], failApp = [] } = document;
  if (!isWholeScreen && !serverBottomApp?.length && !failApp?.length) return;
  document.modules ??= [];
  document.data ??= {};
  for (const module of document.modules) {
    const id = dataModuleId(module);
    const marks: Record<string, string> = {};
    for (const key of Object.keys(document.data[id!] ?? {})) {
      const entry = `${id}.${key}`;
      if (isWholeScreen) marks[key] = "screen-fe-bottom";
      else if (serverBottomApp?.includes(entry)) marks[key] = "single-tag-server-bottom";
      else if (failApp?.includes(entry)) marks[key] = "single-tag-fe-bottom";
    }
    if (Object.keys(marks).length) module.bottomStatus = marks;
  }
}
