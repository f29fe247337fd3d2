/** Milliseconds since navigation start. */
export const now = () => performance.now();
export const wholeNow = () => Math.floor(now());

/** When the navigation started, by the device's clock as it is set now. */
export const navigationStartByClock = () => Date.now() - now();

/** The same as the browser noted it. Safari has `timeOrigin` only from 15 on. */
export const navigationStartByBrowser = () => performance.timeOrigin || performance.timing.navigationStart;
