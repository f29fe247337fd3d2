/*
 * Floats a bar with a button to the top as soon as it is constructed.
 */
import { floating, topButton } from "./widgets";

export default class SideBar {
  constructor(public options: { shopConfig: unknown }) {
    floating("工具栏", "right:16px;bottom:16px", topButton());
  }
}
