import { readCookie } from "../../../shared/cookies";
import { isPlainObject } from "../../../shared/objects";
import { parseJson } from "../../../shared/parse-json";
import { decodeSafely } from "../../../shared/query";
import type { Overlay } from "../overlay/overlay";
import { transmit } from "../transmit";
import type { Step } from "../types";

const proofCookie = "_m_h5_smt";

/** When the gateway suspects a robot, lets the visitor prove otherwise and sends the request with the proof. */
export const robotCheck: Step = function (next) {
  const { params, options, build, config } = this;
  if (build.checksRobots && options.AntiCreep !== false) options.AntiCreep = true;
  const passed = next();
  const isWanted = config.AntiCreep === true || options.AntiCreep === true;
  if (!isWanted || (params.forceAntiCreep !== true && options.H5Request !== true)) return;

  return passed.then(async () => {
    const { retJson, saveAntiCreepToken } = options;
    if (build.answersScriptCheck?.(this)) return transmit(this);
    if (!/RGV587_ERROR::SM|ASSIST_FLAG/.test(String(retJson!.ret)) || !retJson!.data?.url) return;

    const saved = (saveAntiCreepToken && parseJson(readCookie(proofCookie))) || {};
    const keys = Object.keys(saved);
    if (keys.some((key) => saved[key]) && !keys.some((key) => params[key])) {
      Object.assign(params, saved);
      return transmit(this);
    }
    const proof = parseProof(await askVisitor(build.verificationOverlay(retJson!.data)));
    if (!proof) return;
    Object.assign(params, proof);
    if (!saveAntiCreepToken) return transmit(this);
    // A ";" would end the cookie.
    document.cookie = `${proofCookie}=${JSON.stringify(proof).replace(/;/g, "\\u003b")}`;
    location.reload();
    return new Promise(() => {});
  });
};

/** What the verification page in the overlay answers; nothing when the visitor closes the overlay. */
function askVisitor(overlay: Overlay) {
  return new Promise<string | undefined>((resolve) => {
    const { frame } = overlay;
    const { origin } = new URL(frame.src);
    const end = (content?: string) => {
      removeEventListener("message", receive);
      overlay.removeEventListener("close", close);
      resolve(content);
    };
    const close = () => end();
    const receive = (event: MessageEvent) => {
      if (event.source !== frame.contentWindow || event.origin !== origin) return;
      const message = parseJson(event.data);
      if (message?.type !== "child") return;
      end(message.content);
      overlay.hide();
    };
    addEventListener("message", receive);
    overlay.addEventListener("close", close);
    overlay.show();
  });
}

/** The proof may come URI-encoded, and as the JSON text of a JSON text. */
function parseProof(text?: string): object | undefined {
  let proof = text && parseJson(decodeSafely(text));
  if (typeof proof === "string") proof = parseJson(proof);
  return isPlainObject(proof) ? proof : undefined;
}
