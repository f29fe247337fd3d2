/*
 * Gives GoodsRows a good without price, image or detail and with sold as null: the title must
 * appear, but no "undefined", "null" or lone yen sign.
 */
import { expect, test } from "vitest";
import type { Goods } from "../../shared/module-data";
import GoodsRows from "./goods";

test("what the data doesn't say of a good is left out", () => {
  const goods = { itemId: "1", title: "赣南脐橙", link: "/item", sold: null } as unknown as Goods;
  const [first] = new GoodsRows({ uuid: "1", name: "goods", fullName: "goods" }).init({ items: [goods] });
  expect(first?.row).toContain("赣南脐橙");
  expect(first?.row).not.toMatch(/undefined|null|¥/);
});
