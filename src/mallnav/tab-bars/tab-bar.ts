import { attempt } from "../../shared/guarded";
import { handleTaps } from "./navigation";
import { applyStoredSettings } from "./stored-settings";
import type { Variant } from "./variant";

/** Brings to life the bar that the server has written before this script. */
export function startTabBar(variant: Variant) {
  const bar = document.getElementById(variant.id);
  if (!bar) return;
  attempt(() => applyStoredSettings(bar, variant), console.error);
  handleTaps(bar, variant);
}
