/*
 * Binds the shared client to the current build; importing it also chains the error trackers,
 * before any construction.
 */
import { currentBuild } from "../builds";
import { chainTrackers } from "../chain-trackers";
import { FedataBase } from "../fedata";
import type { FedataOptions } from "../types";

chainTrackers();

export class Fedata extends FedataBase {
  constructor(options?: FedataOptions) {
    super(currentBuild, options);
  }
}

export default Fedata;
