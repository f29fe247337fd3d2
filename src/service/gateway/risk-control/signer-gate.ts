import { addScript } from "../../../shared/script-element";
import { riskScriptsHost } from "../../../shared/settings/risk-control";
import type { Step } from "../types";

/** Holds the page's first requests until the risk signer has loaded, or until it has taken too long. */
export const waitForSigner: Step = function (next) {
  const { EtRequest, EtLoadTimeout } = this.config;
  if (!EtRequest || window.__etReady) {
    next();
    return;
  }
  if (window.etSign) window.__etReady = true;
  else
    addScript(`//${riskScriptsHost}/secdev/entry/index.js`, { id: "statora-wardelo" }).loaded.catch(() => {});

  const go = () => {
    clearInterval(poll);
    clearTimeout(limit);
    next();
  };
  const ready = () => {
    window.__etReady = true;
    go();
  };
  // Several requests can wait at once, and the signer calls but one function.
  const others = window.etReady;
  window.etReady = () => {
    others?.();
    ready();
  };
  const poll = setInterval(() => {
    try {
      if (window.etSign) ready();
    } catch {
      go();
    }
  }, 100);
  const limit = setTimeout(go, Number(EtLoadTimeout) || 5000);
};

declare global {
  interface Window {
    /** The risk signer: gives the signature of an address. */
    etSign?: (address: string) => string;
    etReady?: () => void;
    __etReady?: boolean;
  }
}
