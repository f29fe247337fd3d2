/** Browsers take no more than 64 KB of beacons at a time, and refuse a larger one whole. */
const maxBeaconLength = 60_000;

interface Group {
  /** That of its first record. */
  url: string;
  /** The encoded records, one on each line. */
  data: string;
}

/** Packs encoded records into one beacon for each category, or more where they don't fit. */
export function createBeaconGroups() {
  const groups: Group[] = [];
  const openGroups = new Map<unknown, Group>();
  return {
    groups,
    add(category: unknown, url: string, data: string) {
      const open = openGroups.get(category);
      if (open && open.data.length + data.length < maxBeaconLength) open.data += `%0A${data}`;
      else {
        const group = { url, data };
        groups.push(group);
        openGroups.set(category, group);
      }
    },
  };
}
