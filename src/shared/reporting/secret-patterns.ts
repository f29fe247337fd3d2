import { ambiguous, anywhere, atEnd, harmless } from "./secret-names";

const quote = "(?:\\\\*[\"'`]|&quot;|&#3[49];)";
const end = '[&#\\s"<>]|$';
/** Up to the next parameter or the end of the URL; a position in a script and closing punctuation are left. */
const plainValue = `[^&#\\s"<>]*?(?=[:^]\\d+[:^]\\d+|['"),.;\`]{0,3}(?:${end}))`;
/** With what stands between it and its name. In `href="/?token="` the quote ends the URL. */
const quotedValue =
  `(?!=${quote}(?:[\\s>,;)}\\]]|$))` +
  `((?:${quote}]?\\s*[:=,]|]?\\s*[:=(])\\s*(${quote}))(?:(?!\\4)(?:\\\\+[^]|[^\\\\]))*`;

/** Finds most of the texts that hold no secret at all. */
export const mayHoldSecret = /* @__PURE__ */ new RegExp(
  `${anywhere}|${atEnd}|(?:${ambiguous}|code)\\b|@|eyJ|bearer |basic |data:|%(?:25)*3[ad]`,
  "i",
);

/** What opens a door in any text, JSON that was cut and scripts included; and what is left of it. */
export const secretPatterns: [pattern: RegExp, rest: string][] = [
  // Lines of headers
  [/\b(authorization|cookie2?)(\s*:[ \t]*)(?!["'\\&])\S[^\r\n]*/gi, "$1$2"],
  // A parameter of the path ends where the query begins.
  [/(;jsessionid=)[^?#&\s"'<>]+/gi, "$1"],
  // token=x, token="x", "token":"x", data-token="x", setToken('x'), "token":{…}, token: x1
  [
    /* @__PURE__ */ new RegExp(
      `((?:${anywhere})[\\w$%-]{0,40}|${atEnd})(?:(]?=)(?!${quote}|\\?)${plainValue}|${quotedValue}` +
        `|(${quote}\\s*:\\s*)(?:[{[][^}\\]]*[}\\]]?|[^\\s,}\\]]*)|(\\s*[:：][ \\t]*)(?=[\\w.~+/-]{0,99}\\d)[\\w.~+/=-]{6,})`,
      "gi",
    ),
    "$1$2$3$5$6",
  ],
  [
    /* @__PURE__ */ new RegExp(
      `(${ambiguous}|(?:[?&#;]|%3F|%26)code)(]?=)(?!${quote}|${harmless}(?:;|${end}))${plainValue}`,
      "gi",
    ),
    "$1$2",
  ],
  [/* @__PURE__ */ new RegExp(`(${ambiguous})()${quotedValue}`, "gi"), "$1$3"],
  // https://user:password@host
  [/(\/\/[^\s/?#:@"'<>]{1,99}:)[^\s/?#@"'<>]{1,99}@/g, "$1@"],
  // Without a name
  [/\b((?:bearer|basic) )(?=\S*[\d.=])[\w.~+/-]{5,}=*/gi, "$1***"],
  [/\beyJ[\w-]{5,500}\.[\w.-]*/g, "***"],
  // Pictures, often the visitor's own
  [/(\bdata:[\w.+-]+\/[^\s,"'<>]{0,99},)[^\s"'<>)\\]+/gi, "$1"],
];
