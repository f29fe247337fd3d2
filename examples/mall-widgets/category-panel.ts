/*
 * Builds a dialog of links on load, each a search for a category's name, and shows it on demand.
 */
import { linkPanel, searchUrl } from "./widgets";

const categories = ["时令水果", "肉禽蛋奶", "海鲜水产", "粮油调味", "茶叶酒水", "休闲零食"];
const dialog = linkPanel(
  "分类",
  categories.map((name) => [name, `${searchUrl}?q=${name}`]),
);

export default { channel: "food", open: () => dialog.showModal() };
