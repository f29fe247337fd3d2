import type { AbilityContext } from "../engine/ability-context";

/** Is the coming render to take over markup that the server has made? */
export const isHydrate = "isHydrate";

export function writeEnv({ store }: AbilityContext, key: string, value: unknown) {
  store.set(`env.${key}`, value);
}
