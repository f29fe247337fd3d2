/*
 * Keeps a market of service demands in the marketplace's state: visitors can page through them,
 * publish their own and withdraw those again. Publishing looks up the area by its id among the
 * districts that the select tree offers. The generated demands belong to others, so they can't be
 * withdrawn.
 */
import {
  budgets,
  categories,
  type Demand,
  type DemandList,
  pageSize,
} from "../../../pages/service-market/data-types.ts";
import { serviceMarketHost as host } from "../../../src/shared/settings/content-pages.ts";
import { json, jsonp, type Marketplace, type Service, type ServiceRequest } from "../../server/api.ts";
import { areas, districts } from "./areas.ts";

const shops = ["茶叶店", "童装店", "水果店", "家居店", "文具店", "宠物用品店", "运动鞋店"];
const jobs = ["首页整体改版", "新品主图拍摄", "夜间客服托管", "年货节推广方案"];
/**
 * Wraps around the list's end, so any index from zero up works, provided the list isn't empty.
 */
const pick = <Item>(items: Item[], index: number) => items[index % items.length]!;

/** The newest comes first. */
export class Demands {
  /**
   * Has to stand before the list, whose initializer reads it: fields are set in the order they are
   * written.
   */
  lastId = 52;
  /**
   * The differing factors mix the values. At index 3 the area is the district at 15 % 12 = 3, and
   * the brief has 48,000 * 16 = 768,000 bytes.
   */
  all = Array.from(
    { length: this.lastId },
    (_, index): Demand => ({
      id: index + 1,
      title: pick(shops, index) + pick(jobs, index),
      categories: [pick(categories, index)],
      budget: pick(budgets, Math.floor(index * 1.4)),
      area: pick(districts, index * 5).label,
      briefBytes: index % 3 ? undefined : 48_000 * (index + 1) ** 2,
      isOwn: false,
    }),
  );
}

function list({ query }: ServiceRequest, marketplace: Marketplace) {
  const found = marketplace.state(Demands).all.filter(({ isOwn }) => isOwn || query.own !== "true");
  // A missing, zero or non-numeric page counts as 1, and one past the end becomes the last. The
  // outer maximum matters for an empty list, where the page count is 0.
  const page = Math.max(Math.min(Number(query.page) || 1, Math.ceil(found.length / pageSize)), 1);
  const demands = found.slice((page - 1) * pageSize, page * pageSize);
  return json({ total: found.length, page, demands } satisfies DemandList);
}

function publish({ body }: ServiceRequest, marketplace: Marketplace) {
  const form = new URLSearchParams(body);
  const value = (name: string) => form.get(name)?.trim() ?? "";
  const chosen = form.getAll("category");
  // Only districts count: "111" gives 杭州市西湖区, while the city's id "11" finds nothing and fails the
  // check.
  const area = districts.find(({ id }) => String(id) === value("area"))?.label ?? "";
  // Keyed by form field; any truthy value passes, so the texts need only be non-empty.
  const checks = {
    title: /^.{4,30}$/.test(value("title")),
    category: chosen.length > 0 && chosen.every((category) => categories.includes(category)),
    budget: budgets.includes(value("budget")),
    area,
    mode: value("mode"),
    mobile: /^\d{11,13}$/.test(value("mobile")),
    time: /^\d\d:\d\d$/.test(value("time")),
    agreed: value("agreed"),
  };
  const invalid = Object.entries(checks).flatMap(([name, passes]) => (passes ? [] : name));
  if (invalid.length > 0) return json({ invalid }, { status: 400 });
  const demands = marketplace.state(Demands);
  // Counted separately from the list's length, so the id of a withdrawn demand isn't given out
  // again. The first published one gets 53.
  const id = ++demands.lastId;
  demands.all.unshift({
    id,
    title: value("title"),
    categories: chosen,
    budget: value("budget"),
    area,
    isOwn: true,
  });
  return json({ id });
}

function withdraw({ params }: ServiceRequest, marketplace: Marketplace) {
  const { all } = marketplace.state(Demands);
  const index = all.findIndex(({ id, isOwn }) => isOwn && String(id) === params.id);
  if (index < 0) return json({ message: "No such demand of yours." }, { status: 404 });
  all.splice(index, 1);
  return json({});
}

/** The data source of the select tree, as JSON or JSONP. */
function listAreas({ query }: ServiceRequest) {
  // The provinces have the parent 0, so "0" asks for the top level, and "1" for the cities 11 and
  // 12.
  const data = areas
    .filter(({ parent }) => String(parent) === query.parent)
    .map(({ id, name, isLeaf }) => ({ id, value: name, isleaf: isLeaf }));
  return jsonp(query.callback, { code: query.parent ? 200 : 400, data });
}

export const service: Service = {
  routes: [
    { host, path: "/api/areas", method: "GET", handle: listAreas },
    { host, path: "/api/demands", method: "GET", handle: list },
    { host, path: "/api/demands", method: "POST", handle: publish },
    { host, path: "/api/demands/:id", method: "DELETE", handle: withdraw },
  ],
};
