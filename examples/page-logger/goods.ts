/**
 * Holds the goods of a small shop as plain data: what one item consists of, the rooms with their
 * labels, and the items themselves. An item names its room by key, and the label is looked up in
 * rooms. Each item carries its own drawing, so no image files are needed.
 */
export interface Goods {
  /**
   * Differs for each item in the list, so it can serve as a key.
   */
  id: string;
  name: string;
  /**
   * Text with two decimals, so 38.00 keeps its zeros. It has to be turned into a number before
   * adding, as + would join 38.00 and 269.00 into one string.
   */
  price: string;
  /**
   * The same three keys as in rooms; a new room has to be added in both places.
   */
  room: "kitchen" | "living" | "outdoors";
  /** Background colour of the image, and the shapes on it in a field of 96 by 96. */
  background: string;
  /**
   * Only the shapes, without an svg element around them, so whoever shows them must supply one
   * with a matching viewBox. Later shapes cover earlier ones: the mug's light band comes last and
   * lies on top of its body.
   */
  image: string;
}

/**
 * Labels for the keys that an item's room can have.
 */
export const rooms = { kitchen: "Kitchen", living: "Living", outdoors: "Outdoors" };

/**
 * Grouped by room, three items each, in the order of the labels above; an item added elsewhere
 * would break up its group for code that goes by the order. Some drawings depend on their
 * background: the hole in the board's handle is a circle in the background's #efe6c9, so the two
 * colours must change together.
 */
export const goods: Goods[] = [
  {
    id: "mug",
    name: "Stoneware mug",
    price: "38.00",
    room: "kitchen",
    background: "#f6d9c6",
    image:
      '<path d="M62 42h8a10 10 0 0 1 0 22h-8" fill="none" stroke="#b4532a" stroke-width="6"/><path d="M26 32h38v32a12 12 0 0 1-12 12H38a12 12 0 0 1-12-12z" fill="#d96c3b"/><path d="M26 32h38v9H26z" fill="#f4efe6"/>',
  },
  {
    id: "kettle",
    name: "Gooseneck kettle",
    price: "269.00",
    room: "kitchen",
    background: "#d5e3dc",
    image:
      '<path d="M66 54l12-18" stroke="#20473c" stroke-width="6" stroke-linecap="round"/><path d="M26 40a18 18 0 0 1 36 0" fill="none" stroke="#20473c" stroke-width="5"/><path d="M24 44h42l6 26a6 6 0 0 1-6 6H24a6 6 0 0 1-6-6z" fill="#35695b"/><circle cx="45" cy="41" r="5" fill="#e9b44c"/>',
  },
  {
    id: "board",
    name: "Olive-wood board",
    price: "119.00",
    room: "kitchen",
    background: "#efe6c9",
    image:
      '<rect x="24" y="34" width="48" height="44" rx="10" fill="#b98143"/><rect x="41" y="14" width="14" height="26" rx="7" fill="#b98143"/><circle cx="48" cy="22" r="3" fill="#efe6c9"/><path d="M32 48c12-6 20 6 32 0M32 60c12-6 20 6 32 0" fill="none" stroke="#8f5f2b" stroke-width="3"/>',
  },
  {
    id: "lamp",
    name: "Dome table lamp",
    price: "459.00",
    room: "living",
    background: "#dfe0f3",
    image:
      '<path d="M22 50a26 26 0 0 1 52 0z" fill="#4a4e9c"/><rect x="45" y="50" width="6" height="24" fill="#2c2f66"/><rect x="32" y="72" width="32" height="6" rx="3" fill="#2c2f66"/><path d="M34 50h28l6 10H28z" fill="#ffd978" opacity=".8"/>',
  },
  {
    id: "chair",
    name: "Bentwood chair",
    price: "899.00",
    room: "living",
    background: "#f3dfe0",
    image:
      '<path d="M34 50V26a14 14 0 0 1 28 0v24" fill="none" stroke="#9c3d4a" stroke-width="6"/><rect x="28" y="48" width="40" height="9" rx="4" fill="#c25b69"/><path d="M33 57l-4 23M63 57l4 23" stroke="#9c3d4a" stroke-width="5" stroke-linecap="round"/>',
  },
  {
    id: "plant",
    name: "Rubber plant, potted",
    price: "158.00",
    room: "living",
    background: "#dcebd2",
    image:
      '<path d="M48 58C28 54 26 36 30 24c14 4 20 18 18 34zM48 58c18-4 22-20 18-32-14 4-20 16-18 32z" fill="#4d8a3f"/><path d="M34 56h28l-4 22H38z" fill="#c9764a"/>',
  },
  {
    id: "tent",
    name: "Two-person tent",
    price: "1280.00",
    room: "outdoors",
    background: "#cfe4ee",
    image:
      '<path d="M48 22l34 52H14z" fill="#e2a33a"/><path d="M48 22l12 52H36z" fill="#8a5c12"/><path d="M10 76h76" stroke="#4b7a3c" stroke-width="5" stroke-linecap="round"/>',
  },
  {
    id: "bottle",
    name: "Steel bottle",
    price: "129.00",
    room: "outdoors",
    background: "#e8e4dd",
    image:
      '<rect x="40" y="14" width="16" height="12" rx="3" fill="#333"/><path d="M36 36a12 12 0 0 1 24 0v38a7 7 0 0 1-7 7H43a7 7 0 0 1-7-7z" fill="#2f7d8c"/><rect x="36" y="48" width="24" height="10" fill="#bfe0e5"/>',
  },
  {
    id: "stove",
    name: "Folding camp stove",
    price: "219.00",
    room: "outdoors",
    background: "#f4dccb",
    image:
      '<path d="M48 24c10 10 12 16 8 24H40c-4-6 4-12 8-24z" fill="#e8480c"/><path d="M48 36c4 4 5 8 3 12h-6c-2-4 2-7 3-12z" fill="#ffd05c"/><rect x="26" y="50" width="44" height="8" rx="4" fill="#444"/><path d="M32 58l-6 20M64 58l6 20M48 58v20" stroke="#444" stroke-width="5" stroke-linecap="round"/>',
  },
];
