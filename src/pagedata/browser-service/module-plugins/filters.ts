/*
 * Takes modules off the draft for two kinds of page. One filter goes by module name, on pages
 * whose `$pageConfig.isRefarro` is 1; the other compares the visitor's country or city code with
 * the `cityIds` configured under each module's key. Both lookups of the area code end in a default
 * when no usable place comes back.
 */
import { defaultCityCode, findRegion, regionMap } from "../../../shared/regions";
import { commaList } from "../../../shared/values/flags";
import { asRecord, asString, valueAt } from "../../../shared/values/objects";
import { moduleKey } from "../../page-document";
import { dropModules, listsId } from "../draft";
import { debugLog } from "../services";
import type { Context, ModulePlugin } from "../types";
import { visitorCountry } from "../visitor-region";

const unfitForAffiliates = ["pmod-ark-universal-vyxa-venue-list", "mmod-mosaiko-magical-1143-1556442367562"];

/** On affiliate pages, drops the modules that would lead visitors away. */
export const affiliateFilter: ModulePlugin = {
  name: "mosaiko-plugin-refarro-filter",
  handle(config, draft, context) {
    debugLog(context, "refarro-filter pluginConf", config, "infoStruct ", draft, "ctx", context);
    const { $pageConfig, customConfig } = draft.pageInfo;
    if (String($pageConfig?.isRefarro) !== "1") return;
    const names =
      context.query.zvh_refarroFilterModules || customConfig?.refarroFilterModules || unfitForAffiliates;
    // One list wins outright, in the order query, page configuration, built-in names; they are not
    // merged. With "b,c" in the query, a module on the built-in list stays.
    dropModules(draft, ({ name }) => name && commaList(names).includes(name));
  },
};

/** Drops the modules that are not shown in the visitor's country or city. */
export const areaFilter: ModulePlugin = {
  name: "mosaiko-plugin-rmc-area",
  async handle({ data }, draft, context) {
    const { locationLevel, modules: rules } = data ?? {};
    const hasRules = draft.modules.some((module) => valueAt(rules, moduleKey(module)));
    // Leaving here saves the location lookup when no rule concerns a module of this page.
    if (!hasRules || (locationLevel !== "country" && locationLevel !== "city")) return;
    const areaCode = await (locationLevel === "country" ? countryCodeOf(context) : cityCodeOf(context));
    // Only the boolean `true` makes a rule binding; the text "true" does not. For area 330100, a
    // module listing 110100 goes and one listing "330100" stays.
    dropModules(draft, (module) => {
      const { enable, cityIds } = asRecord(valueAt(rules, moduleKey(module)));
      return enable === true && !listsId(cityIds, areaCode);
    });
  },
};

async function countryCodeOf(context: Context) {
  const region = findRegion((await visitorCountry(context)) ?? "") ?? regionMap.GLOBAL;
  return region.countryCode;
}

async function cityCodeOf(context: Context) {
  const params = { appId: "dezuvad-lbs", sm4: context.cookie.sm4 };
  const { code, data } = await context.getResFromDataSource({
    __data_source: "dezuvad-lbs",
    __data_param: params,
  });
  const { cityCode, city_id } = asRecord(data);
  // A code other than 200, or an answer without either id, gives the default city.
  return (Number(code) === 200 && asString(cityCode || city_id)) || defaultCityCode;
}
