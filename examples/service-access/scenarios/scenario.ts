/** One way that a request can take, with a button of its own on the page. */
export interface Scenario {
  title: string;
  about: string;
  /**
   * Runs it and logs each step; returns what came of it, or throws why nothing did. What it shows
   * goes into `place`.
   */
  run(log: Log, place: HTMLElement): Promise<string>;
}

/** Adds a line to the scenario's steps; `kind` is a style class of the page. */
export type Log = (text: string, kind?: "sent") => void;

/** Asks the marketplace on this machine to misbehave wherever a URL holds `where`; without a fault, to stop that. */
export function setFault(where: string, fault?: object) {
  return fetch("/-/faults", { method: "POST", body: JSON.stringify({ where, fault }) });
}
