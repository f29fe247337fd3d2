import type { Row } from "./measurement.ts";

/** Prints rows under their column titles: words aligned to the left, numbers to the right. */
export function printTable(rows: Row[]) {
  const columns = Object.keys(rows[0] ?? {}).map((title) => {
    const values = rows.map((row) => String(row[title]));
    const cells = [title, ...values];
    const width = Math.max(...cells.map((cell) => cell.length));
    const isNumeric = values.every((value) => !Number.isNaN(Number(value)));
    return cells.map((cell) => (isNumeric ? cell.padStart(width) : cell.padEnd(width)));
  });
  for (let line = 0; line <= rows.length; line++)
    console.log(columns.map((cells) => cells[line]).join("   "));
}
