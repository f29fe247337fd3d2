import { readCookie } from "../../../shared/cookies";
import { attempt } from "../../../shared/guarded";
import { decodeSafely } from "../../../shared/urls/query";
import { isSafeUrl } from "../../../shared/urls/safe-url";
import { asRecord, isPlainObject } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import type { Overlay } from "../overlay/overlay";
import { isRefused, mayRetry } from "../retries";
import { retryWith } from "../transmit";
import type { ClientRequest, ClientStep } from "../types";

const robotCodes = /RGV587_ERROR::SM|ASSIST_FLAG/;
const proofCookie = "_m_h5_smt";

/** When the gateway suspects a robot, lets the visitor prove otherwise and has the request sent again with the proof. */
export const robotCheck: ClientStep = function (next) {
  const { params, options, client } = this;
  const { build, config } = client;
  if (build.checksRobots && options.AntiCreep !== false) options.AntiCreep = true;
  const responded = next();
  const isEnabled = config.AntiCreep === true || options.AntiCreep === true;
  if (!isEnabled || (params.forceAntiCreep !== true && options.H5Request !== true)) return;

  return responded.then(async () => {
    await build.checkScripts?.(this);
    const response = options.retJson!;
    const data = asRecord(response.data);
    const { url } = data;
    if (isRefused(response, robotCodes) && url && isSafeUrl(url)) {
      return retryWith(this, () => prove(this, () => build.verificationOverlay(url, data)));
    }
  });
};

async function prove(request: ClientRequest, makeOverlay: () => Overlay) {
  const { params, options, client, attempt } = request;
  const savedProof = asRecord(options.saveAntiCreepToken && parseJson(readCookie(proofCookie)));
  const keys = Object.keys(savedProof);
  const wasTried = keys.some((key) => params[key]);
  if (keys.some((key) => savedProof[key]) && !wasTried) {
    Object.assign(params, savedProof);
    return [];
  }
  // Whoever is stopped meanwhile tries the same proof first. If the gateway wants another one, their own check follows.
  let check = client.robotCheck;
  if (!check || attempt > check.lastAttempt) {
    // A verification page can close by itself, and would then be opened without end.
    if (!mayRetry(request, "robotCheck")) return;
    check = { answer: askVisitor(makeOverlay()), lastAttempt: Number.POSITIVE_INFINITY };
    client.robotCheck = check;
    try {
      await check.answer;
    } finally {
      // One that couldn't be shown has ended, too.
      check.lastAttempt = client.attemptCount;
    }
  }
  const proof = parseProof(await check.answer);
  if (!proof) return;
  Object.assign(params, proof);
  if (!options.saveAntiCreepToken || !saveProof(proof)) return [];
  location.reload();
  // The request stays pending, so that the caller shows no error while the page reloads.
  return new Promise<never>(() => {});
}

/** False when the browser doesn't keep it, say because it is too long: a reload would only bring the next check. */
function saveProof(proof: object) {
  // A ";" would end the cookie.
  const json = JSON.stringify(proof).replace(/;/g, "\\u003b");
  attempt(() => {
    document.cookie = `${proofCookie}=${json}`;
  });
  return readCookie(proofCookie) === json;
}

/** The content of the verification page's message; undefined when the visitor closes the overlay. */
function askVisitor(overlay: Overlay) {
  return new Promise<unknown>((resolve) => {
    const { frame } = overlay;
    const { origin } = new URL(frame.src);
    const finish = (content?: unknown) => {
      removeEventListener("message", onMessage);
      overlay.removeEventListener("close", onClose);
      resolve(content);
    };
    const onClose = () => finish();
    const onMessage = (event: MessageEvent) => {
      if (event.source !== frame.contentWindow || event.origin !== origin) return;
      const { type, content } = asRecord(parseJson(event.data));
      if (type !== "child") return;
      finish(content);
      overlay.hide();
    };
    addEventListener("message", onMessage);
    overlay.addEventListener("close", onClose);
    overlay.show();
  });
}

/** The proof is JSON that may come URI-encoded, and may have been stringified twice. */
function parseProof(content: unknown) {
  let proof = typeof content === "string" && parseJson(decodeSafely(content));
  if (typeof proof === "string") proof = parseJson(proof);
  return isPlainObject(proof) ? proof : undefined;
}
