/*
 * Answers the app's location call with fixed coordinates, adding the city only on request.
 */
import type { BridgeCalls } from "../apps/page/bridge-calls.ts";

export const bridgeCalls: BridgeCalls = {
  app: {
    "BZQLocation.getLocation": ({ address }) => ({
      coords: { latitude: 30, longitude: 120, accuracy: 5 },
      address: address ? { city: "杭州市", cityCode: "330100" } : undefined,
    }),
  },
};
