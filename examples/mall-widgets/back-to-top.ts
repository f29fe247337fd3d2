/*
 * Floats a button to the top at the distances in pixels that the caller gives.
 */
import { floating, topButton } from "./widgets";

export default {
  init: ({ bottom, right }: { bottom: number; right: number }) =>
    floating("工具栏", `right:${right}px;bottom:${bottom}px`, topButton()),
};
