// Where the item can be delivered. What can't be found out counts as deliverable: the order page checks again.
import { createLoader, type OneShotLoader } from "../../shared/async/one-shot-loader";
import { skipDataHost } from "../../shared/settings/item-detail";
import { getJsonp, loadModule } from "../kit";
import type { Area } from "../widgets/area-service";
import type { Product } from "./product";
import { sameId } from "./sku-pairs";
import type { Id, Params } from "./sku-types";

export interface SoldAreasResponse {
  isSuccess?: boolean;
  selectCityDO?: { regionSoldArea?: { soldAreas?: Id[] } };
  selectRegionDO?: { soldAreas?: Id[] | { soldAreas?: Id[] } };
}

const rootAreaId = 1;
const cityLevel = 2;
const codeLength = 6;
const requestTimeoutMs = 3000;
/** Cities that are whole provinces, and the one that stands for all other countries. They're sold only if listed. */
const listedOnly = ["110100", "120100", "310100", "500100", "990100"];

const isProvince = (id: string) => /^\d\d0000$/.test(id);
const holds = (ids: Id[] | undefined, id: string) => !!ids?.some((other) => sameId(other, id));

export class SoldAreas {
  /**
   * Filled by every successful lookup, so an area that came along with another needs no request of
   * its own.
   */
  private areas: Record<Id, Area | undefined> = {};
  private areaLoads = new Map<string, OneShotLoader<Area | null>>();
  /** By the query that asks for them. Null where all is sold, or the service didn't say. */
  private listLoads = new Map<string, OneShotLoader<Id[] | null>>();

  constructor(private product: Product) {}

  check(id: string, callback: (isSold: boolean) => void) {
    this.product.onLoad("soldArea", ({ cityData, regionData }) => {
      if (!cityData || cityData.allAreaSold) return callback(true);
      const cities = cityData.soldAreas ?? [];
      if (holds(cities, id) || holds(regionData?.soldAreas, id)) return callback(true);
      // One listed city is enough for its province: with 330100 in the list, 330000 is sold, as
      // both start with 33.
      if (isProvince(id)) return callback(cities.some((city) => String(city).startsWith(id.slice(0, 2))));
      if (listedOnly.includes(id)) return callback(false);
      this.onAreaInfo(id, (area) => (area ? this.checkWithinParent(id, area, callback) : callback(true)));
    });
  }

  /**
   * Answers from the known areas where it can. With `reload`, a known area without children isn't
   * good enough. Loads are kept by the id as text, so 330100 and "330100" share one.
   */
  onAreaInfo(id: Id, callback: (area: Area | null) => void, reload = false) {
    const known = this.areas[id];
    if (known && (!reload || known.children)) return callback(known);
    const load = memoised(this.areaLoads, String(id), (deliver) => {
      // Reads the shared map and not the answer, so success and failure end alike: with the area
      // if it's known by now, else with null.
      const finish = () => deliver(this.areas[id] ?? null);
      const success = ({ list }: { list: Record<Id, Area | undefined> }) => {
        Object.assign(this.areas, list);
        finish();
      };
      // Provinces are asked for until the root area has its children.
      const addProvs = !this.areas[rootAreaId]?.children;
      loadModule(
        "detail-m/widgets/address/queryAreaInfo",
        ({ getAreaInfo }) => getAreaInfo({ id, addProvs, success, error: finish }),
        finish,
      );
    });
    load(callback);
  }

  /**
   * Climbs the tree together with `check`, which calls it for an unlisted area and is called again
   * for the parent. A refusal there settles the matter; only under a sold parent is the list for
   * that parent consulted. A short code at city level or above ends the climb, since `check` has
   * already looked for it among the cities.
   */
  private checkWithinParent(id: string, { level, parent }: Area, callback: (isSold: boolean) => void) {
    const isShortCode = id.length <= codeLength;
    if (isShortCode && level <= cityLevel) return callback(false);
    this.check(String(parent), (isParentSold) => {
      if (!isParentSold) return callback(false);
      // `fetchList` looks for the `city` key to know which part of the answer to read. As JSON the
      // query is also the key of the load, so siblings under one parent share it.
      const query = isShortCode ? { city: parent } : { regionId: parent, areaSold: parent };
      const load = memoised(this.listLoads, JSON.stringify(query), (deliver) =>
        this.fetchList(query, deliver),
      );
      // Null lets everything pass, while an empty list refuses everything.
      load((sold) => callback(!sold || holds(sold, id)));
    });
  }

  private fetchList(query: Params, deliver: (sold: Id[] | null) => void) {
    this.product.onLoad(["tags", "item", "optionalApis"], async ({ isAreaSell }, { itemId }, apis) => {
      if (!isAreaSell) return deliver(null);
      const url =
        apis.newSelectCityApi ||
        `//${skipDataHost}/json/detailSelectCity.do?isAreaSell=true&itemId=${itemId}`;
      const response = await getJsonp<SoldAreasResponse>(url, { itemId, ...query }, requestTimeoutMs);
      if (!response?.isSuccess) return deliver(null);
      // The region's list comes either bare or wrapped in an object, hence the array test below.
      const sold =
        "city" in query ? response.selectCityDO?.regionSoldArea : response.selectRegionDO?.soldAreas;
      deliver(Array.isArray(sold) ? sold : (sold?.soldAreas ?? null));
    });
  }
}

function memoised<Value>(
  loads: Map<string, OneShotLoader<Value>>,
  key: string,
  produce: (deliver: (value: Value) => void) => void,
) {
  const load = loads.get(key) ?? createLoader(produce);
  loads.set(key, load);
  return load;
}
