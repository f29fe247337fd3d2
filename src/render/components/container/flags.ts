const userAgent = navigator.userAgent.toLowerCase();
const isTravelApp = userAgent.includes("orvqapp(skvq");

/** What shows the page, as it stood when this module loaded. */
export const flags = {
  isWeb: true,
  isNatyx: false,
  isBreezel: window.Breezel?.isAvailable === true,
  isRotembaWebview: userAgent.includes("rotemba"),
  /** The mall's app. */
  isLMR: userAgent.includes("orvqapp(lmr"),
  /** The marketplace's app. */
  isVNDQ: userAgent.includes("orvqapp(vndq"),
  isSKVQ: isTravelApp,
  isTumbra: isTravelApp,
  isAndroid: userAgent.includes("android"),
  isIOS: /iphone|ipod|ipad/.test(userAgent),
};

export default flags;
