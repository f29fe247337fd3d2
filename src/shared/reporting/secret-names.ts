// What secrets are called, in our own code and elsewhere: the source of patterns that ignore case.
import { asString } from "../values/objects";

/** Where a name ends, or a part of one such as "user[pass]": a `passRate` opens nothing. */
const end = "\\d*(?![a-z])(?:[.[\\]][\\w.[\\]-]*)?";

/** What joins name and value, then a value that a machine has issued: it mixes letters and digits, and is no date. */
const issued =
  "(?:[^\\w%\\\\]|\\\\(?!u)){1,9}(?!\\d{4}-\\d\\d-)(?:[\\w.~+/:-]|%[2-7].){0,99}?(?:[a-z]\\d|\\d[a-z])";

const names =
  // These are secret wherever they stand in a name,
  "(?:(?:passw(?:or)?d|pwd|token|secret|[cx]srf)[\\w$%.[\\]-]{0,40}|密码|验证码" +
  // these at its end,
  "|(?:\\b(?!bypass|compass|spin)\\w{0,20}(?:pass(?!\\W{0,2}[:=]\\W?\\d{1,3}\\b)|pin)(?:code|phrase)?|psw|t?otp|cv[cv]|jwt" +
  "|sig(?:nature)?|bearer|authori[sz]ation|verifier|assertion|saml\\w{0,9}|x5sec|sess(?:ion)?[_-]?id" +
  "|(?:session|api|private|auth)[_-]?key(?:[_-]?id)?" +
  "|(?:sms|auth|login|time|otp|mfa|check|security|dynamic|verif\\w{0,9}|captcha|recovery|\\bv)[_-]?code" +
  `)${end}` +
  // and these unless the value is harmless: `ticket=VIP`. A `code` is a status, except in URLs and forms.
  "|(?:ticket|cookie|credentials?|auth|session|access[_-]?key|(?:\\b|_)(?:st|sid|tk(?:_enc)?)" +
  `|(?:[?&#;]|^(?=\\w+=[^\\s&]*&))code)${end}(?=${issued})` +
  "|[?&#;]code(?==\\d{4})|\\bcode(?=\\W{1,9}(?=[\\w/-]{16})[\\w/-]{0,99}?\\d[a-z]))";

/** Finds the names of secrets, with what may follow them. A function, so that small scripts can leave all of it out. */
export const namePattern = (after: string, before = "", flags = "gi") =>
  new RegExp(`${before}(${names}${after}`, flags);

const pair = /* @__PURE__ */ namePattern("=)", "^[^=]*", "i");

/** Does the value open a door? */
export const isSecret = (name: string, value: unknown = "") =>
  value !== null && typeof value !== "boolean" && pair.test(`${name}=${asString(value)}`);
