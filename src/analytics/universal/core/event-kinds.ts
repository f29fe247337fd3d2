interface EventKind {
  name: string;
  /** What a record carries as its gmkey. */
  alias: string;
  /** The event id in the apps' analytics. */
  id: string;
}

const other: EventKind = { name: "other", alias: "OTHER", id: "19999" };

const standardKinds: EventKind[] = [
  { name: "click", alias: "CLK", id: "2101" },
  { name: "expose", alias: "EXP", id: "2201" },
  { name: "expose", alias: "IMPEXP", id: "2202" },
];

export const pageViewEventId = "2001";

/** Businesses may use the ids between these two for events of their own. */
const lastReservedId = 3000;
const otherId = 19999;

export function getGmObj(gmkey: unknown): EventKind {
  const id = String(gmkey);
  const number = Number.parseInt(id, 10);
  if (number > lastReservedId && number < otherId) return { name: id, alias: id, id };
  return standardKinds.find(({ alias }) => alias === gmkey) ?? other;
}
