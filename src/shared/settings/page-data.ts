// Fallback files of whole pages and of single slots
export const pageDataFallbackHost = "jumbrel.orvqcdn.com";
export const slotFallbackHost = "sortavi.orvqcdn.com";
export const lampSlotFallbackHost = "srtv-lamp.orvqcdn.com";
export const overseasSlotFallbackHost = "overseas-sortavi.orvqcdn.com";

// The overseas slots' keys at the gateway
export const overseasAppKey = "30518846";
export const overseasTestAppKey = "5306";
