// Browsers and systems, by the names that the service centre's reports group them under.

type Client = Pick<Navigator, "userAgent" | "appName" | "appVersion">;

/**
 * Shared by two entries, since this browser is known by either of two marks.
 */
const explorer = "Microsoft Internet Explorer";

/** The first whose mark stands in the user agent counts; its version follows the mark. */
const browsers: { mark: string; name: string; versionMark?: string }[] = [
  { mark: "OPR", name: "Opera" },
  { mark: "MSIE", name: explorer },
  { mark: "Chrome", name: "Chrome" },
  { mark: "Safari", name: "Safari", versionMark: "Version" },
  { mark: "Firefox", name: "Firefox" },
  { mark: "Trident/", name: explorer, versionMark: "rv:" },
];

/** "Chrome-126-126.0.0.0" */
export function browserText(client: Client) {
  if (!client.userAgent) return "unknown";
  // With no browser found, the name is `appName` and the empty rest leads to the version in
  // `appVersion`.
  const [name, rest = ""] = findBrowser(client) ?? [client.appName];
  // Cuts at the first semicolon, space or bracket: "126.0.1 Safari/537" leaves "126.0.1".
  const found = rest.replace(/[; )].*/, "");
  // Text that doesn't start with a number is no version. `appVersion` then supplies one, and "5.0
  // (X11)" gives "5".
  const version = Number.isNaN(Number.parseInt(found, 10))
    ? `${Number.parseFloat(client.appVersion)}`
    : found;
  return `${name}-${Number.parseInt(version, 10)}-${version}`;
}

/** Its name, and the user agent from its version on. */
function findBrowser({ userAgent, appName }: Client): [name: string, rest?: string] | undefined {
  /** What follows a mark and the one character that separates it from the version. */
  const after = (mark = "") =>
    mark && userAgent.includes(mark)
      ? userAgent.slice(userAgent.indexOf(mark) + mark.replace(/:$/, "").length + 1)
      : undefined;

  // Order decides, because user agents name several browsers: Opera's also contains Chrome and
  // Safari, and Chrome's contains Safari.
  const known = browsers.find(({ mark }) => userAgent.includes(mark));
  // Safari's version follows "Version", as in "Version/17.5 Safari/604", which gives 17.5. Where
  // that mark is missing, the text after the browser's own mark is used.
  if (known) return [known.name, after(known.versionMark) ?? after(known.mark)];
  // Takes the last product of the user agent, if it ends in one: "Links/2.29" gives "Links" and
  // "2.29".
  const [, name, version] = /([^ ]*)\/([^ /]*)$/.exec(userAgent) ?? [];
  // Text that is the same in both cases has no letters to make a name of.
  if (name !== undefined) return [name.toLowerCase() === name.toUpperCase() ? appName : name, version];
  return userAgent.includes("Opera") ? ["Opera", after("Version") ?? after("Opera")] : undefined;
}

/** The first that matches counts. */
const systems: [name: string, pattern: RegExp][] = [
  ["Windows 10", /Windows (NT )?10\.0/],
  ["Windows 8.1", /Windows (8\.1|NT 6\.3)/],
  ["Windows 8", /Windows (8|NT 6\.2)/],
  ["Windows 7", /Windows (7|NT 6\.1)/],
  ["Windows Vista", /Windows NT 6\.0/],
  ["Windows Server 2003", /Windows NT 5\.2/],
  ["Windows XP", /Windows (NT 5\.1|XP)/],
  ["Windows 2000", /Windows (NT 5\.0|2000)/],
  ["Windows ME", /Win 9x 4\.90|Windows ME/],
  ["Windows 98", /Windows 98|Win98/],
  ["Windows 95", /Windows[ _]95|Win95/],
  ["Windows NT 4.0", /WinNT|Windows NT/],
  ["Windows CE", /Windows CE/],
  ["Windows 3.11", /Win16/],
  ["Android", /Android/],
  ["Open BSD", /OpenBSD/],
  ["Sun OS", /SunOS/],
  ["Linux", /Linux|X11/],
  ["iOS", /iPhone|iPad|iPod/],
  ["Mac OS X", /Mac OS X/],
  ["Mac OS", /MacPPC|MacIntel|Mac_PowerPC|Macintosh/],
  ["QNX", /QNX/],
  ["UNIX", /UNIX/],
  ["BeOS", /BeOS/],
  ["OS/2", /OS\/2/],
  ["Search Bot", /nuhk|Googlebot|Yammybot|Openbot|Slurp|MSNBot|Ask Jeeves\/Teoma|ia_archiver/],
];

/** "Windows-10", "iOS-17.5.0", "Linux-unknown" */
export function systemText(client: Client) {
  // The table runs from the particular to the general. Android stands before Linux, which its user
  // agents also name, and iOS before Mac OS X, because an iPhone claims to be "like Mac OS X".
  const [system = "unknown"] = systems.find(([, pattern]) => pattern.test(client.userAgent)) ?? [];
  // The version is already in the name. Only the first space is replaced, so "Windows Server 2003"
  // becomes "Windows-Server 2003".
  if (system.startsWith("Windows ")) return system.replace(" ", "-");
  return `${system}-${systemVersion(system, client) ?? "unknown"}`;
}

function systemVersion(system: string, { userAgent, appVersion }: Client) {
  if (system === "Mac OS X") return /Mac OS X ([\d._]+)/.exec(userAgent)?.[1];
  if (system === "Android") return /Android ([\d._]+)/.exec(userAgent)?.[1];
  // "OS 17_5" has no third number, so the patch is 0 and the result 17.5.0; "OS 17_5_1" gives
  // 17.5.1.
  const [, major, minor, patch = 0] = /OS (\d+)_(\d+)(?:_(\d+))?/.exec(appVersion) ?? [];
  return system === "iOS" && major ? `${major}.${minor}.${patch}` : undefined;
}
