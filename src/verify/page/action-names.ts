/**
 * Answers questions about an action from its name alone.
 */
export const defaultAction = "captcha";

const feedbackActions = [
  "captcha",
  "captchanlp",
  "captchacapslide",
  "captchacapslidev2",
  "captchascene",
  "deny",
  "denyrelogin",
  "denyupgrade",
  "wait",
  "block",
  "loginlv",
];

export const canFeedback = (action: string) => feedbackActions.includes(action);
/**
 * Matches part of a name: "captchavi" counts, bare "nlp" doesn't.
 */
export const isCaptchaAction = (action: string) => action.includes("captcha");
export const isScratchAction = (action: string) => /capslidev2|scene/.test(action);
