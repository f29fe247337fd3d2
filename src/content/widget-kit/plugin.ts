/// <reference types="jquery" />

/** A plugin as pages see it on `jQuery.fn`. */
export type Plugin<Call, Options, Class> = Call & {
  /** Pages may change these for all instances made afterwards. */
  defaults: Options;
  Constructor: Class;
  /** Puts back the plugin that had this name before the kit, and returns the kit's. */
  noConflict(): Plugin<Call, Options, Class>;
};

/** Creates the instance with options, or calls one of its methods by name. */
export type PluginCall<Options, Result = JQuery> = (
  this: JQuery,
  argument?: Partial<Options> | string,
  ...rest: unknown[]
) => Result;

export function installPlugin<Options>(
  name: string,
  statics: { defaults: Options; Constructor: unknown },
  plugin: PluginCall<Options, unknown>,
) {
  const previous: unknown = Reflect.get(jQuery.fn, name);
  function noConflict() {
    Reflect.set(jQuery.fn, name, previous);
    return plugin;
  }
  Reflect.set(jQuery.fn, name, Object.assign(plugin, statics, { noConflict }));
}

type Class<Instance, Options> = new (element: JQuery, options?: Partial<Options>) => Instance;

/** The instance that is stored on an element. */
export function findInstance<Instance>(element: JQuery, key: string, Type: new (...args: never) => Instance) {
  // jQuery also reads a `data-<key>` attribute.
  const stored: unknown = element.data(key);
  return stored instanceof Type ? stored : undefined;
}

/** The element's instance; one is made if it has none, with the plugin's argument if that is an options object. */
export function ensureInstance<Instance extends object, Options>(
  element: JQuery,
  key: string,
  Type: Class<Instance, Options>,
  argument?: Partial<Options> | string,
) {
  const instance =
    findInstance(element, key, Type) ?? new Type(element, typeof argument === "object" ? argument : {});
  element.data(key, instance);
  return instance;
}

/** The method that a plugin's argument names, bound to its instance. */
export function methodOf(instance: object, name: unknown): ((...args: unknown[]) => unknown) | undefined {
  if (typeof name !== "string" || name in Object.prototype) return undefined;
  const member: unknown = Reflect.get(instance, name);
  return typeof member === "function" ? member.bind(instance) : undefined;
}
