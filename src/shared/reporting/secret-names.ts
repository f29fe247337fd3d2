// What credentials are called, in our own code and elsewhere. The patterns ignore case.

/** Secret wherever they stand in a name. */
export const anywhere = "password|passwd|pwd|token|secret|[cx]srf";
/** Secret at the end of a name: a `ticketType` and `cookieEnabled` open nothing. */
export const atEnd =
  "ticket|cookie\\d*|authori[sz]ation|credential|sess(?:ion)?[_-]?id|(?:api|access|private)[_-]?key(?:id)?|signature|jwt" +
  "|_tk(?:_enc)?|x5sec|passcode|passphrase|verifier|samlresponse|(?:sms|auth|login|time|verif\\w{0,9})[_-]?code|\\b(?:otp|pin|sig|cvv2?|cvc)";
/** Whole names that mean harmless things too: `st` is a sign-in ticket, or a time. */
export const ambiguous = "(?:\\b|%3F|%26)(?:st|sid|auth|pass|session)";
/** No secret under an ambiguous name. */
export const harmless = "(?:\\d{0,3}|true|false)";

const secretName = /* @__PURE__ */ new RegExp(`${anywhere}|(?:${atEnd})]?$`, "i");
const ambiguousName = /* @__PURE__ */ new RegExp(`(?:^|\\[)${ambiguous}]?$`, "i");
const harmlessValue = /* @__PURE__ */ new RegExp(`^${harmless}$`);

/**
 * Does the field open a door? As a parameter, `code` is that of a sign-in; elsewhere it is a status, unless it looks
 * random.
 */
export function isSecret(name: string, value?: unknown, isParameter?: boolean) {
  if (secretName.test(name)) return true;
  if (typeof value !== "string" || harmlessValue.test(value)) return false;
  if (name.toLowerCase() !== "code") return ambiguousName.test(name);
  return isParameter ? !/\s/.test(value) : /^(?=(?:\D*\d){4})(?=.*[a-z])\S{16,}$/i.test(value);
}

/** The same for a field of our own records, which name the visitor's session by its id in the logs. */
export const isSecretField = (name: string) => !/sess/i.test(name) && secretName.test(name);
