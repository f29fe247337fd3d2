/*
 * Ties each action name to the flow that carries it out, with several names sharing a flow, and
 * narrows any string to one of these names. The type `Action` is derived from the table, so a new
 * entry extends both the type and the check.
 */
import { hasOwn } from "../../shared/values/objects";
import { closeFlow } from "../flows/close";
import type { Flow } from "../flows/flow";
import { identityCheckFlow } from "../flows/identity-check";
import { denyFlow, upgradeFlow, waitFlow } from "../flows/notices";
import { quizFlow } from "../flows/quiz";
import { scratchFlow } from "../flows/scratch";
import { slidePuzzleFlow } from "../flows/slide-puzzle";
import { sliderFlow } from "../flows/slider";
import { defaultAction } from "./action-names";

export const flows = {
  captcha: sliderFlow,
  captchanlp: quizFlow,
  nlp: quizFlow,
  captchacapslide: slidePuzzleFlow,
  capslide: slidePuzzleFlow,
  captchacapslidev2: scratchFlow,
  captchascene: scratchFlow,
  captchavi: identityCheckFlow,
  deny: denyFlow,
  block: denyFlow,
  denyrelogin: denyFlow,
  loginlv: denyFlow,
  wait: waitFlow,
  upgrade: upgradeFlow,
  denyupgrade: upgradeFlow,
  close: closeFlow,
} satisfies Record<string, Flow>;

export type Action = keyof typeof flows;

/**
 * Only the table's own keys count, so a name such as "constructor", which every object inherits,
 * isn't taken for an action.
 */
const isAction = (name: string): name is Action => hasOwn(flows, name);

/** A missing action, a placeholder that the server left unfilled and an unknown action all get the slider. */
export const toAction = (name: string) => (isAction(name) ? name : defaultAction);
