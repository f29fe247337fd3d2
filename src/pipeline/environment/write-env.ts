import type { AbilityContext } from "../engine/ability-context";
import type { Environment, StoreValues } from "../engine/store-values";

/** The key that says whether the coming render hydrates the server's markup. */
export const isHydrate = "isHydrate";

export function writeEnv<Key extends keyof Environment>(
  { store }: AbilityContext,
  key: Key,
  value: StoreValues[`env.${Key}`],
) {
  store.set(`env.${key}`, value);
}
