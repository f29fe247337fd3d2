// JSON, URLs, forms, markup and scripts are read in place, name by name, so that long numbers, spaces and cut ends stay:
// where a secret's name stands before a value, the value is left out. Texts within texts are decoded, cleaned in the same
// way, and encoded again. In sentences and paths only what can hardly be anything else is taken for a secret.
import { attempt } from "../guarded";
import { encodeText } from "../values/text-encoding";
import { namePattern } from "./secret-names";

/** Stands for what can't be looked into. */
export const mark = "***";

/** How a value follows its name: what joins them, then the value. None goes beyond the JSON string that it stands in. */
function makeNamed() {
  const quote = "(?:\\\\*[\"'`]|\\\\+u0022|&quot;)";
  const brackets = (inner: string) =>
    `[{[](?:[^{}[\\]"\\\\]|\\\\+[^]|"(?:[^"\\\\]|\\\\[^])*"|${inner})*[}\\]]`;
  const syntaxes = [
    // "a":"x", a='x', a("x")
    `((?:${quote}\\s*:\\s*|\\s*[:=(]\\s*(?!\\\\*"\\s*(?:[,:}\\]>]|$)))(${quote}))(?:[^"\\\\]|\\\\[^])*?(?=\\3|"|\\\\?$)`,
    // "a":{…}, "a":1
    `((${quote})\\s*:\\s*)(?:${brackets(brackets(brackets("!")))}|-?\\d[\\w.+-]*)`,
    // a=x, up to the next parameter. A position in a script and closing punctuation are left.
    `(=|\\\\+u003d)[^\\s"'<>&#\\\\]*?(?=[:^]\\d+[:^]\\d+\\b|['"),.;\`]{0,3}(?:[\\s"'<>&#\\\\]|[?;]\\w+=|$))`,
    // <a>x</a>
    `(>)[^<"]{0,99}(?=</)`,
    // A part of a multipart body: name="a", a blank line, x
    `("(?:\\r?\\n.+)?(?:\\r?\\n){2})[^]*?(?=\\r?\\n--|$)`,
  ];
  return namePattern(`)(?:${syntaxes.join("|")})`);
}
const named = /* @__PURE__ */ makeNamed();
const withoutValue = "$1$2$4$5$5$6$7$8";

/** In a form a value may hold anything but "&". Cookies look like one. */
const isForm = /^[^\s"<>&=?#:/{'[]+=(?![^&]*; ?\w+=)/;
const inForm = /* @__PURE__ */ namePattern("=)[^&]*");

/** Secrets whose name is a value itself, or who have none. What comes before them stays. */
function makeOthers() {
  const name = "\\b(?:name|key|type|id)\\\\*[\"']?\\s*[:=]\\s*\\\\*[\"'][\\w.-]{0,40}?";
  const rest = "\\\\*[\"'][^<>{}[\\]]{0,299}?";
  const value = "\\b(?:value\\\\*[\"']?\\s*[:=]\\s*|content=)\\\\*[\"']";
  return [
    // {"name":"a","value":"x"}, <input name="a" value="x">, and the same the other way round
    namePattern(`${rest}${value}))[^"'\\\\]*`, `(${name}`),
    namePattern("\\\\*[\"']))", `(${value})[^"'\\\\]*(?=${rest}${name}`),
    // [["a","x"]]
    namePattern(`"\\s*,\\s*"))[^"]*(?="\\s*])`, `([[,]\\s*\\[\\s*"[\\w.-]{0,40}?`),
    // "password: x1", "the token is x1", "验证码 123456"
    /((?:passw(?:or)?d|pwd|token|secret|verification code)(?: ?[:=] ?| is | (?=\d{6}))|(?:密码|验证码)[是为:：\s]*)(?=\w[\w.~+/=-]*(?:[a-z]\d|\d{5}))[\w.~+/=-]{5,}(?!:\d)/gi,
    // "token x1y2z3", and in links from letters: /verify/x1y2z3. No words, nor words with a number.
    /((?:\/(?:[\w-]*(?:password|token)|auth|session|verify|activate|invite|reset|confirm)\b[\w-]*\/|(?:[Tt]oken|[Bb]earer|[Bb]asic) )["'`]?)(?=[\w-]{12})(?=[\w-]*\d)(?=(?:[\w-]*[A-Z\d_-])?[a-uw-z](?![a-z]))[\w.~+=-]+/g,
    // Lines of headers
    /(\bauthorization: ?(?=basic |bearer |\S{0,99}\d)|^(?:set-)?cookie: ?(?=.*=))[^"\\\r\n]+/gim,
    // https://user:password@host
    /(\/\/)[^\s"'<>/?#[]{1,99}(?=@)/g,
    // JSON web tokens, and the gateway's in the answers that it gives to other sites
    /()\b(?:eyJ[\w-]{9,299}\.eyJ[\w.-]+|[a-z\d]{9,99}_\d{13};\w{9,})/g,
    // Pictures, often the visitor's own
    /(\bdata:(?:[\w.+-]+\/[^\s"'<>,]{0,99}|;\w+)?,)[^\s"'<>)\\]+/gi,
  ];
}
const others = /* @__PURE__ */ makeOthers();

/** With a ":", "=" or quotation mark */
const isEncoded = /%(?:25)*(?:3[ad]|22)/i;

function decodeUri(part: string) {
  if (!isEncoded.test(part)) return "";
  const spaced = part.replace(/\+/g, " ");
  // One that was cut ends in a broken escape.
  return attempt(() => decodeURIComponent(spaced)) || spaced.replace(/%[2-7][\da-f]/gi, decodeURIComponent);
}

/** The text without its secrets, which may stand in a text within a text, up to that many levels down. */
export function cleanText(text: string, levels = 8): string {
  if (!levels) return mark;
  const inside = (decode: (part: string) => string, encode: (text: string) => string) => (part: string) => {
    const plain = attempt(() => decode(part));
    const clean = plain && cleanText(plain, levels - 1);
    return clean === plain ? part : encode(clean!);
  };
  let clean = isForm.test(text) ? text.replace(inForm, "$1") : text;
  clean = clean.replace(named, withoutValue);
  for (const secret of others) clean = clean.replace(secret, "$1");
  if (isEncoded.test(clean)) clean = clean.replace(/[^\s"<>&=?#\\]+/g, inside(decodeUri, encodeText));
  const decodeBase64 = (part: string) => atob(part);
  return clean.replace(
    /\b(?:eyJ|aHR0c)[\w+/]{9,}/g,
    inside(decodeBase64, (plain) => btoa(plain)),
  );
}
