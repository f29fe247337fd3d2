// Which app shows the page.

export const userAgentHas = (...tokens: string[]) =>
  tokens.some((token) => navigator.userAgent.includes(token));

export const inCashBackApp = () => userAgentHas("OrvqApp(QZOV");
export const inPaymentMiniProgram = () => userAgentHas("MiniProgram") && userAgentHas("CoinveraClient");

/** The page is part of a brand's own mini-program. */
export const isMiniBrandPage = () =>
  /miniapp_source=(miniapp_brand|scan_buy)|ttid=miniapp_brand/.test(location.href);
