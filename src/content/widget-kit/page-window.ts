const range = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index);

/** What a page bar lists: the first page, the last one, and a window of `width` that holds the current one. */
export function pageWindow(pages: number, width: number, current: number): (number | "gap")[] {
  if (pages <= width + 1) return range(1, pages);
  if (current < width - 1) return [...range(1, width - 1), "gap", pages];
  const tailStart = pages - width + 2;
  if (current > tailStart && current <= pages) return [1, "gap", ...range(tailStart, pages)];
  const reach = (width - 3) / 2;
  return [1, "gap", ...range(current - Math.floor(reach), current + Math.ceil(reach)), "gap", pages];
}
