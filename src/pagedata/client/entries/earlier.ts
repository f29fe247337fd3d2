/*
 * Binds the shared client to the earlier build; importing it also chains the error trackers,
 * before any construction.
 */
import { earlierBuild } from "../builds";
import { chainTrackers } from "../chain-trackers";
import { FedataBase } from "../fedata";
import type { FedataOptions } from "../types";

chainTrackers();

export class Fedata extends FedataBase {
  constructor(options?: FedataOptions) {
    super(earlierBuild, options);
  }
}

export default Fedata;
