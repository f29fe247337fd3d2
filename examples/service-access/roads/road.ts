/** One way that a request can take, with a button of its own on the page. */
export interface Road {
  title: string;
  about: string;
  /**
   * Takes the road and tells of each step; answers what came of it, or throws why nothing did. What it shows
   * goes into `place`.
   */
  run(tell: Tell, place: HTMLElement): Promise<string>;
}

/** Adds a line to the road's steps; `kind` is a style class of the page. */
export type Tell = (text: string, kind?: "sent") => void;

/** Asks the marketplace on this machine to misbehave wherever an address holds `where`; without a fault, to stop that. */
export function setFault(where: string, fault?: object) {
  return fetch("/-/faults", { method: "POST", body: JSON.stringify({ where, fault }) });
}
