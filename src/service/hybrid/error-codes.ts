/** The values of a result's `errorCode`; gateway calls also pass on the gateway's `retType`. */
export const errorCodes = {
  none: 0,
  noSuchOperation: 1,
  /** The device or the app did not do what was asked. */
  failed: 3,
  gatewayFailed: 6,
};
