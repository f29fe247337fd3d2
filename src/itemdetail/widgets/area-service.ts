// Provinces (level 1), cities (2), districts (3) and streets, as the area service knows them.
import { areaServiceHost } from "../../shared/settings/item-detail";
import { getJsonp } from "../kit";
import type { Id, Params } from "../model/sku-types";

export interface Area {
  name: string;
  level: number;
  parent?: Id;
  /** Absent until the area itself has been asked for. */
  children?: Id[];
}

export type Areas = Record<Id, Area | undefined>;

interface AreaRequest {
  id: Id;
  /** Also the root, 1, with all provinces. */
  addProvs?: boolean;
  success(response: { list: Areas }): void;
  error?(): void;
}

const timeoutMs = 5000;

async function fetchAreas(params: Params) {
  return (await getJsonp<{ list?: Areas }>(`//${areaServiceHost}/area/info.do`, params, timeoutMs))?.list;
}

/** An area with its ancestors and children. */
export async function getAreaInfo({ id, addProvs = false, success, error }: AreaRequest) {
  const list = await fetchAreas({ id, addProvs });
  if (list) success({ list });
  else error?.();
}

export async function getCityId(areaId: Id, callback: (response: { cityId?: Id }) => void) {
  const list = await fetchAreas({ id: areaId });
  const cityOf = (id?: Id): Id | undefined => {
    const area = id ? list?.[id] : undefined;
    return area && (area.level === 2 ? id : cityOf(area.parent));
  };
  callback({ cityId: cityOf(areaId) });
}

/** All areas. */
export async function getTdist(callback: (areas: Areas) => void) {
  callback((await fetchAreas({ all: true })) ?? {});
}
