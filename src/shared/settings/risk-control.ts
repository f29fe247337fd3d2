/** Serves the request signer. */
export const riskScriptsHost = "sec.orvqcdn.com";
export const riskReportHost = "assist.orvqcdn.com";
/** Serves the pages that tell people from robots. */
export const verificationHost = "verify.vendaro.com";
