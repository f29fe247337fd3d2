import type { AbilityContext, ClassMap } from "../engine/ability-context";
import { readModuleRows } from "../row-splitting/module-rows";
import { AllUIManager } from "./elevator-list-manager";
import { insertTitleRows } from "./title-rows";

interface Options {
  /** The component that shows the titles. Page configurations spell its name this way. */
  titleComponenntFullName?: string;
}

/** Puts titles before the modules that ask for one, and keeps the list of the page's floors. */
export default async function addFloorTitles(this: AbilityContext, { titleComponenntFullName }: Options) {
  const { store } = this;
  const fullName = titleComponenntFullName || "@orvq/pcom-floor-title";
  const classes: ClassMap = store.get("moduleDefineMap") ?? {};
  if (!classes[fullName]) {
    const page = store.get("pageData");
    const entry = store.get("env.isNode") ? "/index-es6" : "/index";
    Object.assign(classes, await this.module.fetch([{ fullName, entry }]));
    // The page may have started over in the meantime.
    if (store.get("pageData") !== page) return;
    store.set("moduleDefineMap", classes);
  }

  const rows = readModuleRows(store);
  const processed = store.get("floorTitle.processed") ?? [];
  insertTitleRows(rows, processed, fullName, classes[fullName]);
  store.set("moduleRows", rows);
  store.set("floorTitle.processed", processed);

  const { aum } = addFloorTitles;
  if (!store.get("floorTitle.inited")) {
    aum.allUI = store.get("pageData.allUI") ?? [];
    aum.inited = true;
    store.set("floorTitle.inited", true);
  }
  // A pass without a new screen has no news of floors: one that is hidden by now must not come back.
  const fri = store.get("pageData.fri");
  const isNew = fri !== store.get("floorTitle.fri");
  store.set("floorTitle.fri", fri);
  store.set("pageData.allUI", aum.updateScreen(rows.emptyRowModIds, (isNew && fri) || {}));
}

addFloorTitles.aum = new AllUIManager();
