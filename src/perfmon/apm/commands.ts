import { asRecord, hasOwn, isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import type { Client } from "./client";
import { caught } from "./core/log";

interface Tracker {
  name: string;
  /** The commands that wait for `create`, each with its arguments. */
  argsList: [command: string, ...args: unknown[]][];
  fields: UnknownRecord;
  /** When it was created, in epoch milliseconds. */
  created?: number;
  listeners: Map<unknown, unknown[]>;
}

type Command = (tracker: Tracker, ...args: unknown[]) => unknown;

const commandForm = /^(?:([\w$]+)\.)?(\w+)$/;
const runBeforeCreation = ["on", "un", "set", "get", "create", "setUserConfig"];

/** The page's command function: `run("set", "puid", id)`, or `run("shop.set", …)` for the tracker "shop". */
export function createCommands(client: Client) {
  const trackers = new Map<string, Tracker>();

  const set: Command = ({ fields }, key, value) => {
    if (isPlainObject(key)) Object.assign(fields, key);
    else fields[String(key)] = value;
    client.setUserConfig(fields);
  };

  const commands: Record<string, Command> = {
    create(tracker, options) {
      if (tracker.created !== undefined) return;
      set(tracker, asRecord(options));
      client.init(options);
      tracker.created = Date.now();
      fire(tracker, "create", tracker);
      for (const call of tracker.argsList.splice(0)) execute(tracker, ...call);
    },
    set,
    get({ fields }, key, callback) {
      const value = fields[String(key)];
      if (typeof callback === "function") callback(value);
      return value;
    },
    on({ listeners }, event, listener) {
      listeners.set(event, [...(listeners.get(event) ?? []), listener]);
    },
    un({ listeners }, event, listener) {
      listeners.set(event, listeners.get(event)?.filter((other) => other !== listener) ?? []);
    },
    fire,
    captureException: (_, error) => client.captureException(error),
    setUserConfig: (_, update) => client.setUserConfig(update),
  };

  const execute = (tracker: Tracker, command: string, ...args: unknown[]) =>
    hasOwn(commands, command) ? caught(() => commands[command]?.(tracker, ...args)) : undefined;

  return (...[given, ...args]: unknown[]) => {
    const [, name = "default", command] = (typeof given === "string" && commandForm.exec(given)) || [];
    if (!command) return undefined;
    const tracker: Tracker = trackers.get(name) ?? { name, argsList: [], fields: {}, listeners: new Map() };
    trackers.set(name, tracker);
    const mayRun = tracker.created !== undefined || runBeforeCreation.includes(command);
    if (mayRun) return execute(tracker, command, ...args);
    tracker.argsList.push([command, ...args]);
    return undefined;
  };
}

/** Returns how many listeners returned a true value; nothing without listeners. */
function fire(tracker: Tracker, event: unknown, ...args: unknown[]) {
  const listeners = tracker.listeners.get(event);
  if (!listeners?.length) return undefined;
  const call = (listener: unknown) =>
    typeof listener === "function" && listener.call(args[0], ...args, tracker);
  return listeners.filter((listener) => caught(() => call(listener))).length;
}
