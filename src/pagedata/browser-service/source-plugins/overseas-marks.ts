/*
 * Puts two tag ids that match the visitor's country into the first goods tag of the overseas
 * modules. It edits the tag's parameters in place, so it has to run before the slots are
 * requested.
 */
import { asRecord, valueAt } from "../../../shared/values/objects";
import { moduleKey } from "../../page-document";
import { recordsOf } from "../draft";
import { checkModuleDynamic } from "../steps/split";
import type { Context, Draft } from "../types";
import { lookUpCountry } from "../visitor-region";

const overseasModule = "@orvq/pmod-mosaiko-oversea-magical";

/** The plugin "mosaiko-plugin-tempOverseaMark": for visitors without a region, goods are marked by their country. */
export async function addOverseasMarks(draft: Draft, context: Context) {
  const targets = draft.modules
    .filter((module) => module.fullName === overseasModule && checkModuleDynamic(draft, module))
    .map((module) => asRecord(draft.data[moduleKey(module)]))
    .filter(({ modConfig }) => modConfig);
  // These checks come before the lookup, so a page without such a module, a PC page or a visitor
  // with an `hng` cookie costs no country request.
  if (!targets.length || draft.device === "pc" || context.cookie.hng) return;
  const country = await lookUpCountry(context);
  // The last of several entries for one country wins. An unknown country matches none, and both
  // ids are then sent as "".
  const entryOf = (list: unknown) =>
    recordsOf(list)
      .filter(({ country_id }) => country && country_id === country)
      .pop();
  for (const { modConfig, itemList } of targets) {
    // "Shippin" is how the module spells it.
    const { ovsFreeShippinList, ovsLocalSendGoods } = asRecord(modConfig);
    Object.assign(asRecord(valueAt(itemList, 0, "__data_param")), {
      ovsFreeShippingTagId: entryOf(ovsFreeShippinList)?.ovsFreeShippingId ?? "",
      ovsLocalSendGoodsTagId: entryOf(ovsLocalSendGoods)?.ovsLocalSendGoodsId ?? "",
    });
  }
}
