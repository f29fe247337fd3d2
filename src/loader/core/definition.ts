import type { ModuleSettings } from "./module-record";
import { addModule } from "./registry";

type Anonymous = [factory: unknown, settings?: ModuleSettings];

/** The latest definition that named no id. Its script's load event follows at once and tells whose it is. */
let pending: Anonymous | undefined;

/**
 * What a module's file says of it. The arguments passed tell the forms apart: (id, dependencies, factory),
 * (id, factory), (id, factory, settings), (dependencies, factory) and (factory).
 */
export function add(...args: any[]) {
  const [first, second, third] = args;
  pending = undefined;
  if (Array.isArray(first) && args.length > 1) pending = [second, declared(first)];
  else if (args.length < 2 || typeof first === "function") pending = [first];
  else if (args.length < 3) addModule(first, second, { cjs: 1 });
  else if (Array.isArray(second)) addModule(first, third, declared(second));
  // A factory whose settings name its dependencies gets their values as arguments.
  else addModule(first, second, Object.assign(Object(third).requires ? { cjs: 0 } : {}, third));
}

/** Gives the pending definition to the module whose script has just run. */
export function claimDefinition(id: string) {
  if (pending) addModule(id, ...pending);
  pending = undefined;
}

function declared(dependencies: string[]): ModuleSettings {
  return { requires: dependencies.filter((id) => !/^(require|exports|module)$/.test(id)), cjs: 1 };
}
