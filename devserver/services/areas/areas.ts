/*
 * Turns a small text table into a map of areas when the module loads, linking each area to its
 * parent and its children by id. Paths and full names are then found by climbing the parent links,
 * so they hold no data of their own.
 */
import type { Area } from "../../../src/itemdetail/widgets/area-service.ts";

// Enough of the country to deliver to. A code says where an area belongs: 33 0000, 3301 00, 330106.
const table = `
110000 北京 110100 北京市 110101 东城区 110105 朝阳区 110108 海淀区
310000 上海 310100 上海市 310101 黄浦区 310104 徐汇区 310115 浦东新区 310151 崇明区
320000 江苏 320100 南京市 320102 玄武区 320106 鼓楼区 320200 无锡市 320211 滨湖区 320500 苏州市 320508 姑苏区
330000 浙江 330100 杭州市 330106 西湖区 330110 余杭区 330200 宁波市 330212 鄞州区 330300 温州市 330302 鹿城区
350000 福建 350100 福州市 350102 鼓楼区 350200 厦门市 350203 思明区
420000 湖北 420100 武汉市 420106 武昌区
440000 广东 440100 广州市 440106 天河区 440300 深圳市 440305 南山区
510000 四川 510100 成都市 510107 武侯区
610000 陕西 610100 西安市 610113 雁塔区
650000 新疆 650100 乌鲁木齐市 650102 天山区`;

export const rootAreaId = "1";
export const defaultAreaId = "330100";

type KnownArea = Area & { parent?: string; children: string[] };

export const areas = new Map<string, KnownArea>([[rootAreaId, { name: "中国", level: 0, children: [] }]]);

for (const [, id = "", name = ""] of table.matchAll(/(\d+) (\S+)/g)) {
  // Trailing zeros tell the level: 330000 is a province (1), 330100 a city (2), 330106 a district
  // (3).
  const level = id.endsWith("0000") ? 1 : id.endsWith("00") ? 2 : 3;
  // Keeps the digits of the level above and refills with zeros: 330106 becomes 3301, then 330100;
  // 330100 becomes 33, then 330000.
  const parent = level === 1 ? rootAreaId : id.slice(0, (level - 1) * 2).padEnd(id.length, "0");
  areas.set(id, { name, level, parent, children: [] });
  // The parent has to be in the map by now, so the table must list it before its children;
  // otherwise the child is silently left out of the parent's list.
  areas.get(parent)?.children.push(id);
}

/** The ids from the province down to the area. */
export function pathTo(id = ""): string[] {
  // The root has no parent, so it ends the climb without being part of the path. An unknown or
  // missing id gives an empty path too.
  const parent = areas.get(id)?.parent;
  return parent ? [...pathTo(parent), id] : [];
}

export const fullName = (id: string) =>
  pathTo(id)
    .map((each) => areas.get(each)?.name)
    .join(" ");

/** Everybody who signs in has these. */
export const savedAddresses = [
  { addressId: "9100001", areaId: "330106", street: "文三路 128 号 3 幢 502" },
  { addressId: "9100002", areaId: "310104", street: "衡山路 56 弄 7 号" },
  { addressId: "9100003", areaId: "650102", street: "解放北路 90 号" },
];
