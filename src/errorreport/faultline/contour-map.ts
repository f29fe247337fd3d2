import { now } from "./page-state";
import { quietly } from "./quietly";

const keptFor = 50;
const highest = 4095;

let computed = Number.NEGATIVE_INFINITY;
let map = "";

/**
 * A coarse grid over the visible page that tells how deep the elements under it are nested. Whoever reads it
 * sees whether the screen was blank, covered or filled. Records that come together share one map.
 */
export function uiContourMap() {
  if (now() - computed < keptFor) return map;
  computed = now();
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
  const cell = Math.floor(clientWidth / 10);
  const columns = Math.floor(clientWidth / cell);
  const lastRow = Math.floor(clientHeight / cell);
  if (!cell || !lastRow) return "";
  const known = new Map<Element, number>();

  // The grid stays with the document while it scrolls.
  const depthAt = (column: number, row: number) => {
    const x = column * cell - (scrollX % cell) + cell / 2;
    const y = row * cell - (scrollY % cell) + cell / 2;
    return depth(document.elementFromPoint(x, y), known);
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
      const value = Math.min(Math.round(sum * 25), highest);
      blocks.push(`00${value.toString(16)}`.slice(-3));
    }
    rows.push(blocks.every((block) => block === blocks[0]) ? blocks[0]! : blocks.join(""));
  }
  return `${scrollX},${scrollY};${cell};${columns},${lastRow};${rows}`;
}

/** How many elements lie between this one and the body, itself included. A fixed one ends the way and counts as 31. */
function depth(element: Element | null, known: Map<Element, number>): number {
  if (!element || element === (document.body || document.documentElement)) return 0;
  let value = known.get(element);
  if (!value) {
    value = getComputedStyle(element).position === "fixed" ? 31 : depth(element.parentElement, known) + 1;
    known.set(element, value);
  }
  return value;
}
