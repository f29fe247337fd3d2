import type { VigiloReporter } from "./reporter";

/** A plugin as a page's configuration lists it. Plugins have further options of their own. */
export interface PluginEntry {
  id: string;
  /** The plugin itself, when the page brings it along. */
  plugin?: PluginClass;
  /** Runs also where the group's browser monitors the page itself. */
  forceEnable?: boolean;
  sampleRate?: number | string;
  /** Adds trace headers to requests, by which servers match them with their records. */
  enableTrace?: boolean;
  /** Set by the reporter: add trace headers, but record nothing. */
  onlyForTrace?: boolean;
  [option: string]: unknown;
}

/** Watches one kind of event and hands records to the reporter. */
export interface Plugin {
  init(reporter: VigiloReporter): void;
}

/** What all plugins of ours have. */
export abstract class MonitorPlugin implements Plugin {
  declare id: string;
  /** The share of its records that is sent; without one, the reporter's counts. */
  declare sampleRate: PluginEntry["sampleRate"];
  declare forceEnable: boolean | undefined;
  declare reporter: VigiloReporter;

  constructor({ id, sampleRate, forceEnable }: PluginEntry) {
    this.id = id;
    this.sampleRate = sampleRate;
    this.forceEnable = forceEnable;
  }

  abstract init(reporter: VigiloReporter): void;
}

export type PluginClass = new (options: PluginEntry) => Plugin;

export const pluginFile = (id: string) => `vigilo-${id}.iife.js`;
