import { asArray, asRecord } from "../../shared/values/objects";
import type { Facade } from "./vantri";

const commands = [
  "disable",
  "track",
  "track_links",
  "track_forms",
  "register",
  "unregister",
  "get_property",
  "identify",
  "clear",
  "set_config",
  "get_config",
  "get_distinct_id",
  "track_pageview",
  "register_once",
  "track_with_tag",
  "time_event",
];
const peopleCommands = ["set", "unset", "delete_user"];

/** Gives an array one method for each command, which notes the call in it. */
function addCommands(list: unknown[], names: string[]) {
  for (const name of names) asRecord(list)[name] = (...args: unknown[]) => void list.push([name, ...args]);
}

function makeStub(list: unknown[], name?: string) {
  const title = name ? `vantri.${name}` : "vantri";
  const people = asArray(asRecord(list).people);
  addCommands(list, commands);
  addCommands(people, peopleCommands);
  people.toString = () => `${title}.people (stub)`;
  Object.assign(list, { people, toString: (isShort?: boolean) => (isShort ? title : `${title} (stub)`) });
}

/** A facade that only notes its commands, for an SDK that may come later. Those that the page has noted stay. */
export function createStub(existing: unknown, siteId: string): Facade {
  const list = asArray(existing);
  const initialisations = asArray(asRecord(list)._i);

  function init(token: string, config?: object, name?: string) {
    makeStub(name ? (asRecord(list)[name] = []) : list, name);
    initialisations.push([token, config, name]);
  }
  Object.assign(list, { _i: initialisations, init });
  init(siteId);
  return asRecord(list);
}
