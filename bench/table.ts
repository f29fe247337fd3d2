import type { Row } from "./measurement.ts";

/** Prints rows under their titles: texts to the left, numbers to the right. */
export function printTable(rows: Row[]) {
  const titles = Object.keys(rows[0] ?? {});
  const widths = titles.map((title) => Math.max(...[title, ...rows.map((row) => row[title])].map(width)));
  const line = (cells: (string | number | undefined)[]) =>
    cells
      .map((cell, column) =>
        typeof rows[0]![titles[column]!] === "number"
          ? String(cell).padStart(widths[column]!)
          : String(cell).padEnd(widths[column]!),
      )
      .join("   ");
  console.log(line(titles));
  for (const row of rows) console.log(line(titles.map((title) => row[title])));
}

const width = (cell: unknown) => String(cell).length;
