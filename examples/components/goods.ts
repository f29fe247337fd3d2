/*
 * Turns short text lists into the goods that the example's sections show, grouped by shelf, and
 * builds the image addresses for goods and scenes.
 */
import { imageHost } from "../../src/shared/settings/images";

/**
 * Commas part the goods and spaces part the fields, so a name can't hold a comma. The floors take
 * the shelves by their order here.
 */
const shelves = {
  Fruit:
    "orange Navel oranges 29.9,strawberry Strawberries 79,apple Sugar-heart apples 56,pomelo Red pomelo 42,dates Grey dates 32.9",
  Kitchen:
    "rice New rice 59.9,oil Peanut oil 109,soy-sauce Soy sauce 18.8,chilli-sauce Chilli in oil 25.8,honey Wild honey 68,mushrooms Dried mushrooms 39.9",
  "Cooked today":
    "dumplings Shrimp dumplings 45.8,noodles Beef noodles 49.9,hotpot Two-sided hotpot 26.8,rice-balls Sesame rice balls 36.9,cake Strawberry cake 99",
  "Tea and milk":
    "green-tea First green tea 128,black-tea Smoked black tea 96,tea-cake Aged tea cake 158,milk Jersey milk 52.5,oat-milk Oat milk 65.9,coffee Yunnan coffee 59",
};

export interface Goods {
  id: string;
  name: string;
  price: string;
  image: string;
}

/**
 * The first word is the id, the last the price, and what lies between is the name: `orange Navel
 * oranges 29.9` gives `orange`, `Navel oranges` and `29.9`. The price stays text.
 */
const read = (text: string): Goods => {
  const [id = "", ...words] = text.split(" ");
  const price = words.pop()!;
  return { id, name: words.join(" "), price, image: `//${imageHost}/goods/${id}.jpg` };
};

/** The shop's goods, by the shelf they stand on. */
export const goods = Object.entries(shelves).map(([shelf, list]) => ({
  shelf,
  items: list.split(",").map(read),
}));

export const scene = (name: string) => `//${imageHost}/scenes/${name}.jpg`;
