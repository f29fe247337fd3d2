import type { ModuleRow } from "../shared/page-data";

interface Device {
  isNode?: boolean;
  isIOS?: boolean;
  deviceLevel?: string;
}

/** How much of the list body the first screen shows, in units of a 750-wide page. */
export function firstScreenBudget(
  { isNode, isIOS, deviceLevel }: Device,
  screen?: { width: number; height: number },
) {
  const usual = isIOS ? 1624 : 1500;
  if (isNode) return usual * 1.2;
  if (deviceLevel === "low_end") return 1334;
  const height = screen && screen.width > 0 && screen.height > 0 ? (750 / screen.width) * screen.height : 0;
  return (Math.ceil(height) || usual) * (isIOS || deviceLevel === "high_end" ? 1.5 : 1.2);
}

/** Cuts off and returns the rows beyond the budget; the row that reaches it stays. */
export function cutBeyond(budget: number, rows: ModuleRow[]) {
  let height = 0;
  let count = 0;
  while (count < rows.length && height < budget) height += rows[count++]!.splitResult.layoutHeight || 0;
  return rows.splice(count);
}
