/** Which of the group's apps shows the page. Apps name themselves in the `ttid` of its URL, or in the user agent. */
export function detectEnvironment(ttid: string, userAgent: string) {
  const isOn = (device: string) => ttid.includes(`@vendaro_${device}`) || ttid.includes(`@lumeria_${device}`);
  const iphoneApp = isOn("iphone");
  const ipadApp = isOn("ipad");
  const androidApp = isOn("android");
  const androidPadApp = isOn("apad");
  const padApp = ipadApp || androidPadApp;
  const phoneApp = iphoneApp || androidApp;
  const vendaroApp = padApp || phoneApp;
  const lumeriaApp = ttid.includes("lumeria_");
  const [versionCode] = /\d+\.\d+\.\d+/.exec(ttid) ?? [];
  return {
    ...{ iphoneApp, ipadApp, androidApp, androidPadApp, padApp, phoneApp, vendaroApp, lumeriaApp },
    dealoraApp: /@dealora_(android|iphone)/.test(ttid) || userAgent.includes("OrvqApp(DZVQ"),
    coinveraApp: userAgent.includes("CoinveraClient"),
    orvqhealthApp: userAgent.includes("OrvqHealthClient"),
    browzo: /browzo/i.test(userAgent),
    /** Any app of the marketplace or the mall. */
    quelvoApp: /OrvqApp\((VNDQ|LMR)/.test(userAgent) || vendaroApp || lumeriaApp,
    ...(versionCode && { versionCode, versionNumber: 0, version: versionCode.split(".").map(Number) }),
  };
}

const maxPart = 127;
const rank = (parts: number[]) =>
  parts.slice(0, 4).reduce((sum, part, index) => sum + (Math.min(part, maxPart) << (24 - 8 * index)), 0);

export const isAtLeast = (version?: number[], minimum?: string) =>
  !!version && !!minimum && rank(version) >= rank(minimum.split(".").map(Number));
