/*
 * Gives the visitor's nick; `needsSession` has `answerCall` refuse visitors without one
 * beforehand.
 */
import type { GatewayApi } from "../api.ts";

export interface SimpleUser {
  nick: string;
}

/** Who is signed in. */
export const api: GatewayApi<object, SimpleUser> = {
  name: "gatx.user.getUserSimple",
  needsSession: true,
  answer: (_, { nick }) => ({ nick: nick! }),
};
