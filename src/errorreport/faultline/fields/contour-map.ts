import { now } from "../core/clock";
import { quietly } from "../core/debug";

const cacheTtlMs = 50;
const cellsAcross = 10;
/** Three hexadecimal digits. */
const maxBlockValue = 0xfff;
/** Deeper than ordinary content, so that an overlay stands out. */
const fixedDepth = 31;

let computedAt = Number.NEGATIVE_INFINITY;
let map = "";

/**
 * A coarse grid over the viewport with the nesting depth of the elements under it. It shows whether the screen was
 * blank, covered or filled. Records that are sent together share one map.
 */
export function uiContourMap() {
  if (now() - computedAt < cacheTtlMs) return map;
  computedAt = now();
  return (
    quietly(() => {
      map = draw();
      return map;
    }) || ""
  );
}

function draw() {
  const { clientWidth, clientHeight } = document.documentElement;
  const { scrollX, scrollY } = window;
  const cell = Math.floor(clientWidth / cellsAcross);
  const columns = Math.floor(clientWidth / cell);
  const lastRow = Math.floor(clientHeight / cell);
  if (!cell || !lastRow) return "";
  const depths = new Map<Element, number>();

  // The grid stays with the document while it scrolls.
  const depthAt = (column: number, row: number) => {
    const x = column * cell - (scrollX % cell) + cell / 2;
    const y = row * cell - (scrollY % cell) + cell / 2;
    return depth(document.elementFromPoint(x, y), depths);
  };

  const rows: string[] = [];
  for (let row = 0; row <= lastRow; row += 2) {
    const blocks: string[] = [];
    for (let column = 0; column < columns; column += 2) {
      // Four cells make a block; the last one of an odd number shares some with its neighbour.
      const top = Math.min(row, lastRow - 1);
      const left = Math.min(column, columns - 2);
      const sum =
        depthAt(left, top) + depthAt(left + 1, top) + depthAt(left, top + 1) + depthAt(left + 1, top + 1);
      const meanDepthTimes100 = Math.min(sum * 25, maxBlockValue);
      blocks.push(meanDepthTimes100.toString(16).padStart(3, "0"));
    }
    rows.push(blocks.every((block) => block === blocks[0]) ? blocks[0]! : blocks.join(""));
  }
  return `${scrollX},${scrollY};${cell};${columns},${lastRow};${rows}`;
}

/** How many elements lie between this one and the body, itself included. A fixed one ends the walk. */
function depth(element: Element | null, depths: Map<Element, number>): number {
  if (!element || element === (document.body || document.documentElement)) return 0;
  let value = depths.get(element);
  if (!value) {
    value =
      getComputedStyle(element).position === "fixed" ? fixedDepth : depth(element.parentElement, depths) + 1;
    depths.set(element, value);
  }
  return value;
}
