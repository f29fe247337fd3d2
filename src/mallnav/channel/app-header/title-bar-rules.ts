// Whether the app keeps its title bar above an import-channel page, and where the page's own bars stand then.

export function readPlatform(userAgent: string) {
  // Windows Phone may name Android as well, so this is found first and rules Android out below.
  const isWindows = /Windows (Phone|NT)[ /]?(OS )?\d/.test(userAgent);
  const isMarketplaceApp = /OrvqApp\(VNDQ/i.test(userAgent);
  const isMallApp = /OrvqApp\(LMR/i.test(userAgent);
  // `appVersion` is undefined when the app gives none. `iosMajor` is 0 wherever "iPhone OS" is
  // missing, as on an iPad that says "CPU OS 9_0".
  return {
    isMarketplaceApp,
    isMallApp,
    hasContainer: (isMarketplaceApp || isMallApp) && /Breezel/i.test(userAgent),
    appVersion: /OrvqApp\((?:VNDQ|LMR)\/([\d.]+)/i.exec(userAgent)?.[1],
    iosMajor: Number(/iPhone OS (\d+)_/.exec(userAgent)?.[1] ?? 0),
    isIpad: /iPad/i.test(userAgent),
    isIphone: /iPhone/i.test(userAgent),
    isAndroid: !isWindows && /Android |[; ]Android| Adr/.test(userAgent),
  };
}

type Platform = ReturnType<typeof readPlatform>;

/** Unlike `compareVersions`, a missing part counts as lower: "6.2" is below "6.2.0". */
function isVersionAtLeast(version: string, minimum: string) {
  const parts = version.split(".");
  for (const [position, minPart] of minimum.split(".").entries()) {
    if (parts[position] === undefined) return false;
    const difference = Number(parts[position]) - Number(minPart);
    // The first differing part decides: "6.10.0" against "6.2.0" passes 6 and 6, then 10 - 2 is
    // above 0, so true.
    if (difference) return difference > 0;
  }
  // Equal in every part of the minimum; further parts of the version don't matter.
  return true;
}

/** The first versions of the two apps that can do something. */
const firstVersions = {
  hideBarOnIphone: { marketplace: "6.2.0", mall: "5.31.1" },
  hideBarOnAndroid: { marketplace: "6.5.0", mall: "5.30.1" },
  reportSafeArea: { marketplace: "7.1.0", mall: "7.1.3" },
};

/**
 * A missing version becomes "", whose only part counts as 0 and so is below every first version.
 * Any app but the marketplace's is measured by the mall's numbers.
 */
function appCan({ appVersion = "", isMarketplaceApp }: Platform, ability: keyof typeof firstVersions) {
  return isVersionAtLeast(appVersion, firstVersions[ability][isMarketplaceApp ? "marketplace" : "mall"]);
}

/**
 * The order matters: an iPad drops the bar whatever the app's version, so it is asked before the
 * version is. What is neither iPhone nor Android, such as Windows Phone, keeps the bar.
 */
export function keepsTitleBar(platform: Platform) {
  if (!platform.hasContainer) return true;
  if (platform.isIpad) return false;
  if (!platform.appVersion) return true;
  if (platform.isIphone) return !appCan(platform, "hideBarOnIphone");
  return !(platform.isAndroid && appCan(platform, "hideBarOnAndroid"));
}

const stickyBar = ".mui-scrollspy-sticky-ios .mui-scrollspy";
const barsBelowHeader = `.mui-scrollspy.fixed,${stickyBar}{top:50px!important}`;

/**
 * With the bar kept, the page's own back button goes. Only an iPhone without the bar needs more
 * than the plain 50px offset.
 */
export function offsetRules(platform: Platform, isBarKept: boolean) {
  if (isBarKept) return `.J_hideHeader_gobackBtn{display:none!important}${barsBelowHeader}`;
  if (!platform.isIphone || platform.isIpad) return barsBelowHeader;
  const bars = `.J_directHeader_top,${stickyBar}`;
  return `${statusBarRules(platform)}
${bars}{top:70px!important}
@supports (top:constant(safe-area-inset-top)) or (top:env(safe-area-inset-top)){
${bars}{top:calc(50px + var(--safe-area-inset-top))!important}
}`;
}

/** Room for the iPhone's status bar, where neither system nor app says how high it is. */
function statusBarRules(platform: Platform) {
  if (platform.iosMajor <= 9) {
    return `.hack_by_hideHeader_pt20_under_ios9,.pmod-mosaiko-jinkou-header{padding-top:20px!important}
.hack_by_hideHeader_mt20_under_ios9{margin-top:20px}
.hack_by_slide_pt70_under_ios9{padding-top:70px!important}`;
  }
  // iOS 10 gets the fixed 20px whatever the app. On iOS 11, the mall's 7.1.2 still gets it, being
  // below 7.1.3, while the marketplace's 7.1.0 doesn't.
  const knowsSafeArea = platform.iosMajor > 10 && appCan(platform, "reportSafeArea");
  return knowsSafeArea ? "" : ":root{--breezel-safe-area-inset-top:20px}";
}
