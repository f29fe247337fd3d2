/** Takes the APM SDK's records and screenshots, and hands out its cloud control. */
export const apmCollectorHost = "apm.statlynx.com";
