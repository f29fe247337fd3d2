// Heights are in design units.
const designWidth = 750;
const screens = 1.2;

/** What the server renders: enough for a small phone. Larger ones add what they have room for. */
export const serverBudget = 1334 * screens;

/** How much of the list is drawn at first. */
export function firstScreenBudget(isHydrating: boolean) {
  const budget = (screens * innerHeight * designWidth) / innerWidth;
  // With less, hydration would take away rows that the visitor sees already.
  return isHydrating ? Math.max(budget, serverBudget) : budget;
}
