import type { Environment } from "../engine/store-values";

// Heights are in design units.
const designWidth = 750;
const defaultScreenHeight = { iOS: 1624, other: 1500 };
/** Exactly the screen of a small phone. */
const lowEndBudget = 1334;
/** How many screens are rendered at first. */
const screens = { default: 1.2, fastDevice: 1.5 };

/** How much of the list body the first render shows. */
export function firstScreenBudget(
  { isNode, isIOS, deviceLevel }: Environment,
  screen?: { width: number; height: number },
) {
  const defaultHeight = isIOS ? defaultScreenHeight.iOS : defaultScreenHeight.other;
  if (isNode) return defaultHeight * screens.default;
  if (deviceLevel === "low_end") return lowEndBudget;
  const height =
    screen && screen.width > 0 && screen.height > 0 ? (designWidth / screen.width) * screen.height : 0;
  const isFast = isIOS || deviceLevel === "high_end";
  return (Math.ceil(height) || defaultHeight) * (isFast ? screens.fastDevice : screens.default);
}
