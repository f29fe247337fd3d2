// What secrets are called, in our own code and elsewhere. Most names are judged by their words: an `ipSwitch` has no
// "psw", a `hairpin` is no pin, and a `passRate` opens nothing.
import { asString } from "../values/objects";

const isValue = (value: unknown) => value !== null && typeof value !== "boolean";

/**
 * These are secret wherever they stand in a name, also across its words, as in `passWd`. A record's own fields are
 * judged by them alone: the rest of their names is our choice.
 */
export const isSecretField = (name: string, value: unknown = "") =>
  /password|passwd|pwd|token|secret/i.test(name) && isValue(value);

/** `userPass`, `user_pass` and `user[pass][1]` as words with spaces between them. URI escapes are borders, too. */
const wordsOf = (name: string) =>
  name
    .replace(/(?:%..|[^A-Za-z密码验证])+|([a-z])(?=[A-Z])/g, "$1 ")
    .toLowerCase()
    .trim();

const secret = /* @__PURE__ */ new RegExp(
  "[cx]srf" +
    // As the last word
    "|(?:\\b(?:(?:user|login|old|new|re|my|pay)?(?:pass|pin|psw)|t?otp|cv[cv]|jwt|sig|signature|bearer" +
    "|authori[sz]ation|verifier|assertion)" +
    // As the last two words, which small letters join: `smscode`, `jsessionid`
    "|(?:pass|pin|sms|otp|auth|login|time|mfa|check|security|dynamic|verify|verification|captcha|recovery|\\bv) ?code" +
    "|(?:session|api|private|auth) ?key|sess(?:ion)? ?id|pass ?(?:word|phrase)|saml ?re(?:quest|sponse)" +
    // Forms ask twice for a new one: `user[pass][first]`.
    "|密码|验证码)(?: first| second)?$",
);

/** As the last word these may be harmless, such as `ticket=VIP`. They count with a value that a machine has issued. */
const ambiguous =
  /(?:ticket|cookie|credentials?|auth|session|access ?key|\b(?:st|tk|tk enc)|^(?:code|(?:connect )?sid))$/;

/** Such a value mixes letters and digits, and is no date. */
const issued = /^(?!\d{4}-\d\d-)(?:[\w.~+/:-]|%[2-7].){0,99}?(?:[a-z]\d|\d[a-z])/i;

/** Does the value, or what it begins with, open a door? The name of a URL's parameter may come with its "?" or "&". */
export function isSecret(name: string, value: unknown = "") {
  if (!isValue(value)) return false;
  if (isSecretField(name, value) || /x5sec\W*$/i.test(name)) return true;
  const words = wordsOf(name);
  const text = asString(value);
  // In a report, `pass` is how many did.
  if (secret.test(words)) return !/\bpass$/.test(words) || !/^\d{1,3}(?![^\s"'&,}\\])/.test(text);
  if (words === "code") {
    // In a URL, four digits may have come in a text message. Elsewhere it's a status, unless it's long.
    if (/^\w/.test(name)) return /^(?=[\w/-]{16})[\w/-]{0,99}?\d[a-z]/i.test(text);
    if (/^\d{4}/.test(text)) return true;
  }
  // All cookies together are pairs: `document.cookie`, or a request's header.
  if (/cookie$/.test(words) && /^[\w.-]+=/.test(text)) return true;
  return ambiguous.test(words) && issued.test(text);
}
