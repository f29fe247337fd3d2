import { addScript } from "../../../shared/network/script-element";
import { riskScriptsHost } from "../../../shared/settings/risk-control";
import type { ClientStep } from "../types";

const pollIntervalMs = 100;
const defaultLoadTimeoutMs = 5000;

/** Holds the page's first requests until the risk signer has loaded, or until that has taken too long. */
export const waitForSigner: ClientStep = function (next) {
  const { EtRequest, EtLoadTimeout } = this.client.config;
  if (!EtRequest || window.__etReady) {
    next();
    return;
  }
  if (window.etSign) window.__etReady = true;
  else loadSigner();

  const proceed = () => {
    clearInterval(poll);
    clearTimeout(timer);
    next();
  };
  const onReady = () => {
    window.__etReady = true;
    proceed();
  };
  // Several requests can wait at once, and the signer calls only one function.
  const previous = window.etReady;
  window.etReady = () => {
    previous?.();
    onReady();
  };
  const poll = setInterval(() => {
    try {
      if (window.etSign) onReady();
    } catch {
      proceed();
    }
  }, pollIntervalMs);
  const timer = setTimeout(proceed, Number(EtLoadTimeout) || defaultLoadTimeoutMs);
};

function loadSigner() {
  // When it fails to load, the gate times out and requests go unsigned.
  addScript(`//${riskScriptsHost}/secdev/entry/index.js`, { id: "statora-wardelo" }).loaded.catch(() => {});
}

declare global {
  interface Window {
    /** The risk signer: returns the signature of a URL. */
    etSign?: (url: string) => string;
    etReady?: () => void;
    __etReady?: boolean;
  }
}
