import type Model from "./model";
import type { NamesOf, ValuesAt } from "./model";

/** A computation that returns nothing gives no value. */
export function definitionsOf<Values>(model: Model<Values>) {
  const computed =
    (once: boolean) =>
    <Name extends keyof Values & string, const Sources extends NamesOf<Values>>(
      name: Name,
      sources: Sources,
      compute: (...values: ValuesAt<Values, Sources>) => Values[Name] | undefined,
    ) =>
      model.add(name, {
        load: (deliver) => model.onChange(sources, (...values) => deliver(compute(...values)), { once }),
      });

  return {
    /** Only `update` changes it. */
    fixed: <Name extends keyof Values & string>(name: Name, value: Values[Name]) =>
      model.add(name, { value }),
    /** Computed from the first values of its sources. */
    once: computed(true),
    /** Computed again whenever a source changes. */
    follow: computed(false),
  };
}
