type Mark = Exclude<keyof PerformanceTiming, "toJSON">;

/** For each name the two marks of the navigation timing between which it lies. */
export type IntervalTable = Record<string, readonly [from: Mark, to: Mark]>;

/**
 * The lengths of a table's intervals, in its order. Reporters differ in which marks they believe: `measure`
 * gives the length that counts, or nothing to leave the interval out.
 */
export function measureIntervals(
  timing: object,
  table: IntervalTable,
  measure: (start: number, end: number) => number | undefined,
) {
  const lengths: Record<string, number> = {};
  for (const name of Object.keys(table)) {
    const [from, to] = table[name]!;
    const length = measure((timing as PerformanceTiming)[from], (timing as PerformanceTiming)[to]);
    if (length !== undefined) lengths[name] = length;
  }
  return lengths;
}
