export const gatewayAppKey = "21840176";
export const gatewayTestAppKey = "1035";
/** Has rules of its own for the gateway's domain. */
export const pageBuilderHost = "mosaiko.orvqgroup.com";
/** Serves the page that visitors see when the gateway turns them away. */
export const trafficLimitHost = "pages.lumeria.com";
/** Serves fallback copies of gateway responses. */
export const gatewayFallbackHost = "answers.orvqcdn.com";
