/*
 * Fetches the data of a page's configured floors and writes it into the draft. The slots of all
 * floors go out in one call, each under a `reqkey` made of the floor's id and the data key, and
 * the responses are sorted back to their floors by that key. Modules are then filled by uuid.
 * Last, repeatable floors are expanded into card modules, which changes the module list, its data
 * and the page's component list together.
 */
import { flatMap } from "../../../shared/values/arrays";
import { isTrue } from "../../../shared/values/flags";
import { asRecord, asString, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import type { ModuleData, ModuleInfo } from "../../page-document";
import { readTag } from "../../slots/data-tag";
import { packageOf, recordsOf } from "../draft";
import { fillPlaceholders } from "../templates";
import type { Context, Draft, ModulePlugin, SourceRequest } from "../types";

/** Stands between a floor's id and a data key in `reqkey`. */
const keySeparator = "_____";
/** Later screens would not know the modules that are made here, so all have to fit into the first. */
const firstScreenBudget = 100;
/** Recommends similar goods itself. */
const searchItemModule = "pmod-ark-qsfp-universal-vyxa-seaitem";

/** Fills floors from their slots; a repeatable floor becomes one module for each card that its slot returns. */
export const smartPage: ModulePlugin = {
  name: "mosaiko-plugin-smartpage",
  async handle({ data }, draft, context) {
    log(context, "params infostruct", draft);
    const { pageInfo } = draft;
    // The two amounts come after the spread, so they override what the page has configured.
    pageInfo.jumbrelConfig = {
      ...pageInfo.jumbrelConfig,
      firstScreenModAmount: firstScreenBudget,
      firstScreenDynamicAmount: firstScreenBudget,
    };
    const floors = recordsOf(data?.floors);
    const floorData = await requestFloors(floors, draft, context);
    for (const { name, uuid = "" } of draft.modules) {
      if (name === searchItemModule)
        pageInfo.customConfig = { ...pageInfo.customConfig, disableHacksjjsd: true };
      const filled = floorData[uuid];
      if (filled) draft.data[uuid] = filled;
    }
    log(context, "alias data", draft.data);
    log(context, "floors", floors);
    // This has to follow the loop above: `expandFloor` deletes the data of a floor, and filling
    // afterwards would put it back.
    for (const floor of floors) {
      const filled = floorData[String(floor.uuid)];
      if (filled && isTrue(floor.repeatable)) expandFloor(floor, filled, draft, context);
    }
    log(context, "infoStruct", draft);
  },
};

function log({ debug, logger }: Context, label: string, value: unknown) {
  if (debug) logger?.info(`${label}：${JSON.stringify(value)}`);
}

async function requestFloors(floors: UnknownRecord[], { pageInfo }: Draft, context: Context) {
  // `itemIds` takes the place of `item_id` for the placeholders. With `itemIds` "5" and spmb "x",
  // the template `${query.item_id}-${pageInfo.spmb}` becomes "5-x".
  const query = { ...context.query, item_id: context.query.itemIds || context.query.item_id };
  const sources = { query, ctx: context, pageInfo };
  const requests = flatMap(floors, ({ uuid, reqConfig }) =>
    flatMap(Object.entries(asRecord(reqConfig)), ([key, value]): SourceRequest[] => {
      const tag = readTag(value);
      // Configured values that are no data tag, or a tag without an address, cause no request.
      if (!tag?.__data_url) return [];
      const params = asRecord(fillPlaceholders({ ...tag.__data_param }, sources));
      return [{ reqkey: `${uuid}${keySeparator}${key}`, reqdata: { ...tag, __data_param: params } }];
    }),
  );
  const responses = await context.getResFromDataSource(requests);
  log(context, "res", responses);
  // Without a prototype, looking up a uuid finds only what was stored here.
  const floorData: ModuleData = Object.create(null);
  for (const [reqkey, response] of Object.entries(responses)) {
    const [uuid = "", key, surplus] = reqkey.split(keySeparator);
    // A key has to split into exactly two parts, as `B_____cards` does into B and cards. With more
    // separators the border between id and key would be unclear, so the response is skipped.
    if (key === undefined || surplus !== undefined) continue;
    // Several slots of one floor gather in one record. A response without `data` counts as an
    // empty list.
    floorData[uuid] = { ...floorData[uuid], [key]: valueAt(response, "data") ?? [] };
  }
  log(context, "pmtData", floorData);
  return floorData;
}

/** The cards' modules go before the floor's own, which stays without data. */
function expandFloor(floor: UnknownRecord, floorData: UnknownRecord, draft: Draft, context: Context) {
  const floorId = String(floor.uuid);
  const index = draft.modules.findIndex(({ uuid }) => String(uuid) === floorId);
  const floorModule = draft.modules[index];
  // A configured floor that has no module on this page is left alone.
  if (!floorModule) return;
  // The cards are taken from the first data key of the floor; further keys are not expanded.
  const [listKey = ""] = Object.keys(floorData);
  const components = recordsOf(floor.components);
  const cardData: ModuleData = {};
  const cardModules = recordsOf(floorData[listKey]).map((card, position): ModuleInfo => {
    // The component with the card's type is used, else the first one, else the floor's own module.
    // With a plain component first and one for "w", a card of type "w" gets the latter and a card
    // of type "none" the plain one.
    const type = valueAt(card.extMap, "floor_type");
    const component =
      components.find(({ contentType }) => type && contentType === type) ?? components[0] ?? floorModule;
    const uuid = asString(card.cardId);
    // Only the first card hands on its tracking information, even if others carry some.
    const trackInfo = position === 0 && card.uiTrackInfo;
    // The goods are stored under the key that the component reads, or under the floor's key if it
    // names none.
    cardData[uuid] = { [asString(component.aliasTagKey) || listKey]: card.itemList };
    if (trackInfo) cardData[uuid].trackParams = { trackInfo };
    // Later spreads win: the floor's module is the base, the component's package replaces its own,
    // and the card supplies id and title. The floor's module itself is not altered.
    return {
      ...floorModule,
      ...packageOf(component),
      uuid,
      settings: { ...floorModule.settings, floorTitleEnable: true, floorTitle: card.cardName },
    };
  });
  log(context, "newModList", cardModules);
  log(context, "newDataMap", cardData);
  // Inserting at the floor's index puts the cards before it: A B C D with cards c1 and c2 for B
  // becomes A c1 c2 B C D.
  draft.modules.splice(index, 0, ...cardModules);
  const { components: pageComponents } = draft.pageInfo;
  if (Array.isArray(pageComponents)) pageComponents.splice(index, 0, ...cardModules);
  Object.assign(draft.data, cardData);
  delete draft.data[floorId];
}
