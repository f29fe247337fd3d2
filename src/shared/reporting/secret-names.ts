// What credentials are called, in our own code and elsewhere: sources of patterns that ignore case.
import type { UnknownRecord } from "../values/objects";

/** Where a name begins, also after a quote that is written as "\u0022". */
const start = "(?:\\b|u0022)";

/**
 * The first are secret wherever they stand in a name, the others at its end: a `ticketType` and `cookieEnabled` open
 * nothing.
 */
export const certainNames =
  "(?:(?:pass(?:wo?r?d|code|phrase)|pwd|psw|token|secret|[cx]srf|credential)[\\w$%-]{0,40}|密码|验证码" +
  "|ticket|cookie\\d*|authori[sz]ation|(?:session|api|access|private|auth)[_-]?key(?:id)?|sess(?:ion)?[_-]?id" +
  "|signature|jwt|_tk(?:_enc)?|x5sec|verifier|assertion|saml\\w*" +
  `|(?:${start}v|sms|auth|login|time|otp|mfa|check|security|dynamic|verif\\w{0,9})[_-]?code` +
  `|${start}(?:otp|pin|sig|bearer)|(?:old|new|pay)_?(?:pass|pin)|cv[cv]2?)`;

export const quote = "(?:\\\\*[\"'`]|\\\\+u0022|&quot;|&#3[49];)";
/** Looks like no word and no number. */
const random = "(?=\\d*[a-z])[a-z]{0,15}\\d[a-z\\d-]{15}";
/** After a name: that of a list's first item is `token[]` or `token[0]`. */
export const index = "(?:\\[\\d*)?]?";
const colon = `]?${quote}?\\s*[:=]\\s*${quote}?`;

/**
 * With those that mean harmless things too: `st` is a sign-in ticket, or a time. As a parameter, `code` is that of a
 * sign-in; elsewhere it is a status, unless it looks random.
 */
export const secretNames =
  `(?:${certainNames}|(?:${start}(?:st|sid|auth|pass|session)|[?&#;]code)(?!${colon}(?:\\d{1,3}|true|false)\\b(?![/.+-]))` +
  `|\\bcode(?=${colon}(?:\\w/)?${random}))`;

const secretField = /* @__PURE__ */ new RegExp(`^[^=]*${secretNames}${index}=`, "i");

/** Does the field open a door? A number has to have a name that leaves no doubt. */
export const isSecret = (name: unknown, value?: unknown) =>
  value !== null &&
  typeof value !== "boolean" &&
  secretField.test(`${name}=${typeof value === "string" ? value.slice(0, 99) : 0}`);

/** The same for a member. Headers also come as `["Authorization", "…"]` and `{ "name": "Authorization", "value": "…" }`. */
export const isSecretMember = (member: unknown, name: string, holder: UnknownRecord) =>
  isSecret(name, member) ||
  (/^(value|1)$/.test(name) && isSecret(holder.name || holder.key || holder[0], member));
