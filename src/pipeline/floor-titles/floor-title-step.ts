import { AllUIManager } from "../../render/api";
import type { AbilityContext } from "../engine/ability-context";
import { commonBlocks, createModuleRows, listsOf } from "../row-splitting/module-rows";
import { repeatAnnouncedTitles } from "./announced-titles";
import { insertTitleRows } from "./title-rows";

interface Options {
  /** The component that shows the titles. The double "n" is how page configurations spell it. */
  titleComponenntFullName?: string;
}

const refreshEventDelayMs = 500;
/** The floors don't wait longer for their titles, which find their places later too. */
const titleTimeoutMs = 400;

/** Puts titles before the modules that ask for one, and keeps the page's elevator list. */
export default async function addFloorTitles(this: AbilityContext, { titleComponenntFullName }: Options) {
  const { store, run } = this;
  const fullName = titleComponenntFullName || "@orvq/pcom-floor-title";
  const classes = store.get("moduleDefineMap") ?? {};
  if (!classes[fullName]) {
    const entry = store.get("env.isNode") ? "/index-es6" : "/index";
    Object.assign(classes, await this.module.fetch([{ fullName, entry }], titleTimeoutMs));
    if (run?.isOver) return;
    store.set("moduleDefineMap", classes);
  }

  const rows = store.get("moduleRows") ?? createModuleRows(commonBlocks);
  const processed = store.get("floorTitle.processed") ?? [];
  insertTitleRows(rows, processed, fullName, classes[fullName]);
  store.set("moduleRows", rows);
  store.set("floorTitle.processed", processed);

  const { aum } = addFloorTitles;
  const isFirstPass = !store.get("floorTitle.inited");
  if (isFirstPass) {
    aum.init(store.get("pageData.allUI") ?? []);
    store.set("floorTitle.inited", true);
  }
  // Each update is announced to the page's navigation. It may edit its own rows then, which makes another pass: one
  // that brings nothing new makes no update. A screen's changes apply once: a floor that has been hidden since must
  // not come back.
  const fri = store.get("pageData.fri");
  const emptyIds = rows.emptyRowModIds ?? [];
  const content = [...listsOf(rows).map(({ length }) => length), ...emptyIds].join();
  const newScreens = store.get("floorTitle.missedFri") ?? [];
  if (fri && fri !== store.get("floorTitle.fri")) newScreens.push(fri);
  if (!newScreens.length && content !== store.get("floorTitle.content")) newScreens.push({});
  for (const screen of newScreens) aum.updateScreen(emptyIds, screen, store.get("pageData.modules") ?? []);
  store.set("floorTitle.missedFri", undefined);
  store.set("floorTitle.fri", fri);
  store.set("floorTitle.content", content);
  store.set("floorTitle.hasComponent", !!classes[fullName]);
  if (isFirstPass || classes[fullName]) repeatAnnouncedTitles(store);
  store.set("pageData.allUI", aum.allUI);
}

addFloorTitles.aum = new AllUIManager(refreshEventDelayMs);
