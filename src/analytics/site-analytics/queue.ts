// Commands for the site-analytics SDK, which another team ships. It runs them in order once it has loaded.
import { attempt } from "../../shared/guarded";
import { cleanRecord, withoutSecrets } from "../../shared/reporting/credential-removal";
import { isPlainObject } from "../../shared/values/objects";

interface Commands {
  record: [logkey: string, gmkey: "CLK" | "OTHER", gokey: unknown, method?: "POST"];
  setMetaInfo: [key: string, value: unknown];
  appendMetaInfo: [key: "globalproperty", properties: object];
  "statora_pubsub.subscribe": [
    topic: "statoraReady" | "setMetaInfo",
    handler: (...details: unknown[]) => void,
  ];
}

declare global {
  interface Window {
    statora_queue?: { action: `statora.${keyof Commands}`; arguments: unknown[] }[];
  }
}

export const sdkQueue = () => (window.statora_queue ||= []);

export function callSdk<Name extends keyof Commands>(name: Name, ...args: Commands[Name]) {
  // The loaded SDK runs a command inside `push`, and what it throws must not reach the page.
  attempt(
    () => sdkQueue().push({ action: `statora.${name}`, arguments: args.map((argument) => clean(argument)) }),
    console.error,
  );
}

/** What is logged, without credentials; undefined for an object that can't be read. */
export function clean<Argument>(argument: Argument) {
  if (typeof argument === "string") return withoutSecrets(argument);
  return isPlainObject(argument) ? attempt(() => cleanRecord(argument)) : argument;
}

/** Every later record carries them. */
export const addGlobalProperties = (properties: object) =>
  callSdk("appendMetaInfo", "globalproperty", properties);

export function whenSdkReady(callback: () => void) {
  callSdk("statora_pubsub.subscribe", "statoraReady", (status) => {
    if (status === "complete") callback();
  });
}

/** How the reports write a flag. */
export const yesOrNo = (flag: unknown) => (flag ? "Y" : "N");
