// The app, browser and system, by the names that the collector's reports group them under.

/** The first pattern that matches counts; its group is the version. */
type Rules = [name: string, pattern: RegExp][];

const systems: Rules = [
  ["wp", /windows phone (?:os )?([\d.]+)/],
  ["wp", /xblwp([\d.]+)/],
  ["wp", /zunewp([\d.]+)/],
  ["wp", /windows phone/],
  ["ios", /\bcpu(?: iphone)? os ([\d._]+)/],
  ["ios", /iph os ([\d._]+)/],
  ["ios", /\bios\b/],
  ["orbix", /\borvqorbix ([\d.]+)/],
  ["android", /\bandroid[/\- ]?([\d.x]+)?/],
  ["linux", /linux/],
];

const browsers: Rules = [
  ["qq", /\bm?qqbrowser\/([\d.]+)/],
  ["ie", /\b(?:msie |ie |trident\/\d.*rv[ :])([\d.]+)/],
  ["chrome", / (?:chrome|crios|crmo)\/([\d.]+)/],
  ["browzo", /browzobrowser\/([\d.]+)/],
  ["browzo", /browzo\/(\d[\d.]*)/],
  ["browzo", /browzoweb\/?([\d.]+)?/],
  ["browzo", /\bbrowzo(?:browser)?\b/],
  ["android", /^(?=.*android).*?version\/([\d.]+(?: beta)?)/],
  ["safari", /version\/([\d.]+)(?: mobile(?:\/[a-z\d]+)?)? safari\//],
  ["webview", /cpu(?: iphone)? os [\d._]+.*\bapplewebkit\b/],
];

function classify(text: string, rules: Rules) {
  for (const [name, pattern] of rules) {
    const found = pattern.exec(text);
    if (found) return { name, version: found[1]?.replace(/_/g, ".") ?? "-1" };
  }
  return { name: "na", version: "-1" };
}

/** Unlike the shared `appToken`, this takes a token without a version too. */
export function readApp(userAgent = navigator.userAgent) {
  const [token = ""] = /OrvqApp\(\S*?\w\)/i.exec(userAgent) ?? [];
  return { name: /\((\w*-*\w*)/.exec(token)?.[1] ?? "", version: /[\d.]+/.exec(token)?.[0] ?? "" };
}

export function describeClient(client: Pick<Navigator, "userAgent" | "appVersion" | "vendor"> = navigator) {
  const text = `${client.userAgent} ${client.appVersion} ${client.vendor}`.toLowerCase();
  const system = classify(text, systems);
  const parts = [readApp(client.userAgent), classify(text, browsers), system];
  return {
    platform: system.name === "na" ? "PC" : "H5",
    /** "VNDQ/10.30.0|chrome/126.0.0.0|android/14" */
    environment: parts.map(({ name, version }) => `${name}/${version}`).join("|"),
  };
}
