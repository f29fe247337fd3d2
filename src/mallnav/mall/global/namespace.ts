import type { Tessel } from "../../../platform/tessel/page-framework";
import type { Login } from "../common/login";
import type { MallEvents, MallState } from "../common/state";
import type { GlobalToolkit } from "./toolkit";

/** `VNDQ` on the mall's framework pages, once the bootstrap has filled it. */
export interface MallNamespace extends MallState {
  globalToolFn: GlobalToolkit;
  Global: Login & MallEvents;
}

const isFilled = (namespace: object | undefined): namespace is MallNamespace =>
  !!namespace && "globalToolFn" in namespace;

export function mallNamespace() {
  const { VNDQ } = window;
  if (!isFilled(VNDQ)) throw new Error("This module needs the script mui/global before it");
  return VNDQ;
}

/** On these, the bootstrap waits until a page uses it, and the global modules do nothing. */
export const isEarlyFramework = ({ version }: Tessel) => version === "1.20" || version === "1.1.6";
