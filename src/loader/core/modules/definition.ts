import type { ModuleLoader, ModuleSettings } from "../../../platform/contracts/loader";
import { asRecord } from "../../../shared/values/objects";
import { addModule } from "./registry";

/**
 * The number and types of the arguments tell the forms apart: (dependencies, factory), (factory), (id, factory),
 * (id, dependencies, factory) and (id, factory, settings).
 */
export function define(loader: ModuleLoader, args: unknown[]) {
  const { Env } = loader;
  const [first, second, third] = args;
  const add = (factory: unknown, settings: ModuleSettings) =>
    addModule(loader, `${first}`, factory, settings);
  Env.anonymous = undefined;
  if (Array.isArray(first) && args.length > 1) Env.anonymous = [second, withDependencies(first)];
  else if (args.length < 2 || typeof first === "function") Env.anonymous = [first];
  else if (args.length < 3) add(second, { cjs: 1 });
  else if (Array.isArray(second)) add(third, withDependencies(second));
  else {
    const settings = asRecord(third);
    // A factory whose settings name its dependencies gets their exports as arguments.
    add(second, settings.requires ? Object.assign<ModuleSettings, object>({ cjs: 0 }, settings) : settings);
  }
}

function withDependencies(ids: unknown[]): ModuleSettings {
  return { requires: ids.filter((id) => !/^(require|exports|module)$/.test(`${id}`)), cjs: 1 };
}
