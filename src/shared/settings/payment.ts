export const paymentDomain = "coinvera.com";
export const paymentSiteHost = "www.coinvera.com";
/** The payment site's business-intelligence collector. */
export const paymentBiHost = "bi.coinvera.com";
/** The behaviour tracker's collectors. */
export const spmRecordHost = "collect.coinvera.com";
export const testSpmRecordHost = "collect.test.coinvera.com";
