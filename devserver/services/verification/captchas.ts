import { randomInt } from "node:crypto";
import { asArray, asRecord } from "../../../src/shared/values/objects.ts";
import { parseJson } from "../../../src/shared/values/parse-json.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { formOf, json, redirect, text } from "../../server/api.ts";
import { Checks, checkUrl, grantPass } from "./checks.ts";
import type { Endpoint } from "./endpoint.ts";
import { verificationPage } from "./verification-page.ts";

/** A robot jumps to the slider's end; a hand takes several moves. */
const minMoves = 4;
const maxWrongDrags = 3;
/** Positions are percentages of a track. */
const puzzleTolerance = 4;
const quizGoods = ["honey", "pomelo", "strawberry"];

function isHumanDrag(slideData: unknown) {
  const moves = asArray(asRecord(parseJson(slideData)).moves);
  return new Set(moves).size >= minMoves && moves.at(-1) === 100;
}

/** A failure code would send the visitor back as if they had passed, so a wrong drag gets a new page. */
export const judgeSlide: Endpoint = ({ request, marketplace, path, check }) => {
  if (!request.headers.snrq_et) return text("Deny from x5");
  if (!check)
    return json({ rgv587_flag: "sm", url: checkUrl({ action: "captcha" }, path, request, marketplace) });
  if (check.action !== "captcha") return text("Deny from x5");
  if (isHumanDrag(request.query.slidedata)) {
    return json({ result: { code: 0 } }, { headers: grantPass(check, request, marketplace) });
  }
  const checks = marketplace.state(Checks);
  checks.end(check);
  const wrongDrags = check.wrongDrags + 1;
  const demand = wrongDrags < maxWrongDrags ? check : { ...check, action: "wait" };
  return verificationPage(checks.start(demand, path, wrongDrags), request, marketplace);
};

/** The hidden form, in which the slider's signature stands for the drag. The edge asks again if it was wrong. */
export const judgeForm: Endpoint = ({ request, marketplace, path, check }) => {
  const { hmxq_token: token, hmxq_sig: signature } = request.query;
  const hasPassed = check?.action === "captcha" && check.token === token && isHumanDrag(signature);
  return redirect(path || "/", hasPassed ? grantPass(check, request, marketplace) : undefined);
};

export const setPuzzle: Endpoint = ({ check }) => {
  if (!check) return json({ code: "EXPIRED" }, { status: 403 });
  if (!check.action.includes("nlp")) {
    check.solution = randomInt(40, 90);
    return json({ image: imageUrl("verification", "puzzle"), position: check.solution });
  }
  check.solution = randomInt(quizGoods.length + 1);
  const choices = [...quizGoods];
  choices.splice(check.solution, 0, "orange");
  return json({ choices: choices.map((name) => ({ name, image: imageUrl("goods", name) })) });
};

/** Each puzzle gets one answer. */
export const judgePuzzle: Endpoint = ({ request, marketplace, check }) => {
  if (check?.solution === undefined) return json({ code: "EXPIRED" });
  const distance = Math.abs(Number(formOf(request).answer) - check.solution);
  check.solution = undefined;
  const isRight = distance <= (check.action.includes("nlp") ? 0 : puzzleTolerance);
  return isRight
    ? json({ code: 0 }, { headers: grantPass(check, request, marketplace) })
    : json({ code: "WRONG" });
};
