import type { Environment } from "../engine/store-values";

interface Size {
  width: number;
  height: number;
}

// Heights are in design units.
const designWidth = 750;
const defaultScreenHeight = { iOS: 1624, other: 1500 };
/** Exactly the screen of a small phone. */
const lowEndBudget = 1334;
/** How many screens are rendered at first. */
const screens = { default: 1.2, fastDevice: 1.5 };

/** How much of the list body the first render shows. */
export function firstScreenBudget(env: Environment, screen?: Size) {
  const serverBudget = defaultHeight(env) * screens.default;
  if (env.isNode) return serverBudget;
  // With less, hydration would take away rows that the visitor sees already.
  return Math.max(deviceBudget(env, screen), env.isHydrate ? serverBudget : 0);
}

const defaultHeight = ({ isIOS }: Environment) =>
  isIOS ? defaultScreenHeight.iOS : defaultScreenHeight.other;

function deviceBudget(env: Environment, screen?: Size) {
  if (env.deviceLevel === "low_end") return lowEndBudget;
  const height =
    screen && screen.width > 0 && screen.height > 0 ? (designWidth / screen.width) * screen.height : 0;
  const isFast = env.isIOS || env.deviceLevel === "high_end";
  return (Math.ceil(height) || defaultHeight(env)) * (isFast ? screens.fastDevice : screens.default);
}
