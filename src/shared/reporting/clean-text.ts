// JSON, URLs, forms, markup and scripts are read in place, name by name, so that long numbers, spaces and cut ends stay:
// where a secret's name stands before a value, the value is left out. Texts within texts are decoded, cleaned in the same
// way, and encoded again. In sentences and paths only what can hardly be anything else is taken for a secret.
import { attempt } from "../guarded";
import { encodeText } from "../values/text-encoding";
import { isSecret, isSecretField } from "./secret-names";

/** Stands for what can't be looked into. */
export const mark = "***";

/** In a form a value may hold anything but "&". Cookies look like one. */
const formStart = /^[^\s"<>&=?#:/{'[]+=(?![^&]*; ?\w+=)/;

/** Elsewhere it ends before the next parameter, a position in a script, or closing punctuation. URLs hold apostrophes. */
const bareValue =
  /^(?:(?![?;]\w+=|[:^]\d+[:^]\d+\b|'(?![\w%+])|[),.;`]{1,3}(?:[\s"'<>&#\\]|$))[^\s"<>&#\\])*/;

/**
 * A quotation mark, and the text up to the next. In a text within a text both follow the same number of backslashes, and
 * what is escaped between them follows one more.
 */
const quoted = /(\\{0,31})(["'`]|u0022|&quot;)(?:(?!\2)[^"\\]|\\\1(?:\\\1|\1[^\\]|(?!\1)[^"\\]))*/;

/**
 * Where an object or a list ends. Brackets in strings don't count. In a string that was cut, each mark may begin another:
 * `stops` has how far the last one with the same mark and backslashes was read, so that none of it is read again.
 */
function endOfObject(text: string, start: number, isInAttribute: boolean, stops: Record<string, number>) {
  const markOrBracket = /\\{0,31}(["'`]|u0022|&quot;)|[{}[\]]/g;
  markOrBracket.lastIndex = start;
  let open = 0;
  for (let match = markOrBracket.exec(text); match; match = markOrBracket.exec(text)) {
    const [found, mark] = match;
    // An attribute ends at its quotation mark, also one that was cut.
    if (isInAttribute && mark === '"') return match.index;
    if (mark) {
      if (!(markOrBracket.lastIndex <= stops[found]!))
        stops[found] = match.index + quoted.exec(text.slice(match.index))![0].length;
      const stop = stops[found]!;
      markOrBracket.lastIndex = text.startsWith(found, stop) ? stop + found.length : match.index + 1;
    } else {
      open += /[{[]/.test(found) ? 1 : -1;
      if (!open) return markOrBracket.lastIndex;
    }
  }
  return text.length;
}

/** {"name":"a","value":"x"}, <input value=x name=a>: does the same object or element name a secret? */
function isNamedBeside(text: string, at: number) {
  const border = /[<>{}[\]]/;
  const before = text
    .substring(at - 300, at)
    .split(border)
    .pop()!;
  const after = text.substring(at, at + 300).split(border)[0]!;
  const names =
    (before + after).match(/\b(?:name|key|type|id|field)(?:\W{1,9}[\w.-]+\\*["']|=[\w.-]+)/g) || [];
  return names.some((name) => isSecret(name));
}

/** Finds a name, its quotation mark, the "=" of a parameter, and the quotation mark of the value that follows. */
function makeNamed() {
  // In JSON a name may follow an escaped character; in a URL, what stands before it says that it's a parameter's. Of a
  // key like "password (new)", the last character stands for all.
  const name =
    /(?:\\[nrtu]|&quot;|\b|(?=[?&#;密验]|."))([?&#;]?[\w密码验证][\w密码验证$%.[\]-]{0,99}|[^"\\](?="))/
      .source;
  const mark = /(\\*["'`]|\\+u0022|&quot;)/.source;
  // a=x, a = "x", a("x")
  const joint = /(?:(=(?!\s)|\\+u003d)|\s{0,9}[:=(]\s{0,9}(?=\\*["'`]))/.source;
  // In {"a":"token=","b":"{\"token\":"} no value follows, but the end of a string.
  const noEnd = /(?!\\*["']\s*(?:[,:}\]>]|$))/.source;
  return new RegExp(`${name}(?:${mark}\\s{0,9}:\\s{0,9}(?:(?=\\2)|${noEnd})|${joint}${noEnd})${mark}?`, "g");
}
const named = /* @__PURE__ */ makeNamed();

/** A whole key of JSON, which may be more than a name: {"password/new":"x"} */
const wholeKey = /[{,]\s*\\*"([^"\n]+)"\s*:\s*\\*"?$/;

/** The text without the values that follow the names of secrets */
function cleanNamed(text: string) {
  const stops = {};
  let clean = "";
  let done = 0;
  named.lastIndex = 0;
  for (let match = named.exec(text); match; match = named.exec(text)) {
    const [, name, nameMark = "", equals, mark = ""] = match as string[];
    const at = named.lastIndex;
    if (
      isSecret(name!, text.substring(at, at + 100)) ||
      (nameMark && isSecretField(wholeKey.exec(text.substring(at - 120, at))?.[1] ?? "")) ||
      (/^(?:value|content)$/.test(name!) && isNamedBeside(text, match.index))
    ) {
      const rest = text.slice(at - mark.length);
      const value = mark ? quoted : equals ? bareValue : /^-?\d[\w.+-]*|/;
      const isObject = nameMark && /^[{[]/.test(rest);
      const length = isObject
        ? endOfObject(text, at, nameMark === "&quot;", stops) - at
        : value.exec(rest)![0].length;
      clean += text.slice(done, at);
      // In JSON, an object or a number becomes an empty string.
      if (!mark && length) clean += nameMark + nameMark;
      done = named.lastIndex = at - mark.length + length;
    }
  }
  return clean + text.slice(done);
}

/** Name and value in <a>x</a>, [["a","x"]], and the parts of a multipart body */
const pairs = [
  /(<([\w.:-]{1,99})>)((?:\s*<!\[CDATA\[(?:(?!]]>|<!\[|"[,:}])[\s\S])*]]>)?[^<"\\]*)(?=<\/)/g,
  /([[,]\s*\[\s*"([\w.-]{1,99})"\s*,\s*")((?:[^"\\]|\\.)*)(?="\s*])/g,
  /(\bname="([^"\r\n]{1,99})"(?:\r?\n.+)?(?:\r?\n){2})([\s\S]*?)(?=\r?\n--|$)/g,
];

/** Secrets without a name, or in prose. What comes before them stays. */
const others = [
  // "password: x1", "the token is x1", "验证码 123456"
  /((?:passw(?:or)?d|pwd|token|secret|verification code)(?: ?[:=] ?| is | (?=\d{6}))|(?:密码|验证码)[是为:：\s]*)(?=\w[\w.~+/=-]*(?:[a-z]\d|\d{5}))[\w.~+/=-]{5,}(?!:\d)/gi,
  // "token x1y2z3", and in links from letters: /verify/x1y2z3. No words, nor words with a number.
  /((?:\/(?:(?=[\w-]*(?:password|token)\b)|(?:auth|session|verify|activate|invite|reset|confirm)\b)[\w-]*\/|(?:[Tt]oken|[Bb]earer|[Bb]asic) )["'`]?)(?=[\w-]{12})(?=[\w-]*\d)(?=(?:[\w-]*[A-Z\d_-])?[a-uw-z](?![a-z]))[\w.~+=-]+/g,
  // Lines of headers
  /(\bauthorization: ?(?=basic |bearer |\S{0,99}\d)|(?:^|")(?:set-)?cookie: ?(?=[^"\\\r\n]*=))[^"\\\r\n]+/gim,
  // https://user:password@host
  /(\/\/)[^\s"'<>/?#[]{1,99}(?=@)/g,
  // JSON web tokens, and the gateway's in the answers that it gives to other sites
  /()\b(?:eyJ[\w-]{9,299}\.eyJ[\w.-]+|[a-z\d]{9,99}_\d{13};\w{9,})/g,
  // Pictures, often the visitor's own
  /(\bdata:(?:[\w.+-]+\/[^\s"'<>,]{0,99}|;\w+)?,)[^\s"'<>)\\]+/gi,
];

/** With a ":", "=" or quotation mark */
const isEncoded = /%(?:25)*(?:3[ad]|22)/i;

function decodeUri(part: string) {
  if (!isEncoded.test(part)) return "";
  const spaced = part.replace(/\+/g, " ");
  // One that was cut ends in a broken escape.
  return attempt(() => decodeURIComponent(spaced)) || spaced.replace(/%[2-7][\da-f]/gi, decodeURIComponent);
}

/** An escaped quotation mark outside of a string begins none. */
const jsonString = /\\[\s\S]|"(?:[^"\\]|\\[\s\S])*"/g;

/** Forms, and strings with lines or further strings in them, are texts of their own. */
const decodeString = (part: string) =>
  part.startsWith('"') && (part.includes("\\") || formStart.test(part.slice(1))) ? JSON.parse(part) : "";

/** The text without its secrets, which may stand in a text within a text, up to that many levels down. */
export function cleanText(text: string, levels = 8): string {
  if (!levels) return mark;
  const inside = (decode: (part: string) => string, encode: (text: string) => string) => (part: string) => {
    const plain = attempt(() => decode(part));
    const clean = plain && cleanText(plain, levels - 1);
    return clean === plain ? part : (attempt(() => encode(clean!)) ?? mark);
  };
  const emptied = (all: string, before: string, name: string, value: string) =>
    isSecret(name, value) ? before : all;
  let clean = text;
  if (formStart.test(text)) clean = `&${text}`.replace(/((&[^&=]+)=)([^&]*)/g, emptied).slice(1);
  clean = clean.replace(jsonString, inside(decodeString, JSON.stringify));
  clean = cleanNamed(clean);
  for (const pair of pairs) clean = clean.replace(pair, emptied);
  for (const secret of others) clean = clean.replace(secret, "$1");
  if (isEncoded.test(clean)) clean = clean.replace(/[^\s"<>&=?#\\]+/g, inside(decodeUri, encodeText));
  return clean.replace(
    /\b(?:eyJ|aHR0c)[\w+/]{9,}={0,2}/g,
    inside(
      (part) => atob(part),
      (plain) => btoa(plain),
    ),
  );
}
