// The names under which the cloud's log stores know systems and browsers.

/** The first rule that matches decides. Its pattern's group is the version. */
type Rule = [name: string, pattern: RegExp, formatVersion?: (token: string) => string];

/**
 * Keyed by the token after "Windows NT". A token without an entry is kept as it is: "11.0" becomes
 * "NT 11.0".
 */
const windowsVersions: Record<string, string> = {
  "5.0": "2000",
  "5.1": "XP",
  "5.2": "XP",
  "6.0": "Vista",
  "6.1": "7",
  "6.2": "8",
  "6.3": "8.1",
  "6.4": "10",
  "10.0": "10",
};

const withDots = (token: string) => token.replace(/_/g, ".");

/**
 * The bare Windows rule has to follow the more specific ones, as it matches their user agents too.
 * An iPhone's "like Mac OS X)" has no version after it, so it fails the MacOS rule and reaches
 * iOS, where "CPU iPhone OS 16_5" gives "16.5".
 */
const systems: Rule[] = [
  ["Windows", /Windows NT ([^ /;()]+)/i, (token) => windowsVersions[token] ?? `NT ${token}`],
  ["WindowsPhone", /Windows Phone[/ ]([^ /;()]+)/i],
  ["WindowsMobile", /Windows Mobile/i],
  ["Windows", /Windows/i],
  ["MacOS", /Mac OS X ([^ /;()]+)/i, withDots],
  ["iOS", /^(?=.*iP(?:hone|ad)).*?CPU (?:iPhone )?OS ([^ /;()]+)/i, withDots],
  ["Linux", /Linux/i],
  ["ChromeOS", /CrOS/i],
  ["FreeBSD", /FreeBSD/i],
];

/**
 * Patterns with a version precede the bare name, which would otherwise match first and lose it.
 * Android or SUSE without a version stays "Linux".
 */
const linuxSystems: Rule[] = [
  ["Android", /Android ([^ /;()]+)/i],
  ["Ubuntu", /Ubuntu\/([^ /;()]+)/i],
  ["Ubuntu", /Ubuntu/i],
  ["Fedora", /Fedora\/([^ /;()]+)/i],
  ["Fedora", /Fedora/i],
  ["RedHat", /Red Hat\/([^ /;()]+)/i],
  ["RedHat", /Red Hat/i],
  ["SUSE", /SUSE\/([^ /;()]+)/i],
];

/** Browsers on Chrome's engine carry its token too, so it comes last. */
const browsers: Rule[] = [
  ["OperaMini", /Opera Mini\/([^ /;()]+)/i],
  ["Opera", /^(?=.*Opera[/ ][^ /;()]).*?Version\/([^ /;()]+)/i],
  ["Opera", /Opera[/ ]([^ /;()]+)/i],
  ["Opera", /OPR\/([^ /;()]+)/i],
  ["Firefox", /Firefox\/([^ /;()]+)/i],
  ["Safari", /Version\/([\w.]+) +Safari\//i],
  ["Yandex", /YaBrowser\/([^ /;()]+)/i],
  ["Vendaro", /VendaroBrowser\/([^ /;()]+)/i],
  ["LieBao", /LBBROWSER/i],
  ["QQ", /QQBrowser\/([^ /;()]+)/i],
  ["SouGou", / SE ([^ /;()]+)/i],
  ["Maxthon", /Maxthon\/([^ /;()]+)/i],
  ["Browzo", /Browzex\/([^ /;()]+)/i],
  ["HeadlessChrome", /HeadlessChrome\/([^ /;()]+)/i],
  ["Edge", /Edge?\/([^ /;()]+)/i],
  ["IE", /Trident\/7\.0;/i, () => "11"],
  ["IE", /MSIE +([^ /;()]+)/i],
  ["Chrome", / Chrome\/([^ /;()]+)/i],
];

function classify(userAgent: string, rules: Rule[], fallback: string): [name: string, version: string] {
  for (const [name, pattern, formatVersion = String] of rules) {
    const match = pattern.exec(userAgent);
    // A pattern without a group yields "", as for LieBao; IE's Trident rule ignores that and
    // returns "11".
    if (match) return [name, formatVersion(match[1] ?? "")];
  }
  return [fallback, ""];
}

export function parseUserAgent(userAgent: string) {
  const system = classify(userAgent, systems, "OTHER");
  // Android and the distributions also say "Linux", so only that result gets a second pass:
  // "Linux; Android 13" ends as "Android" and "13".
  const [OS, OS_VERSION] = system[0] === "Linux" ? classify(userAgent, linuxSystems, "Linux") : system;
  const [BROWSER, BROWSER_VERSION] = classify(userAgent, browsers, "OTHER");
  return { OS, OS_VERSION, BROWSER, BROWSER_VERSION };
}
