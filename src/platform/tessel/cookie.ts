import { readDecodedCookie, writeCookie } from "../../shared/cookies";
import { encodeText } from "../../shared/values/text-encoding";

const secondsPerDay = 86_400;

export const Cookie = {
  get: readDecodedCookie,
  /** Without `days` it lasts for the session. */
  set(name: string, value: string | number, days?: number, domain?: string, path?: string) {
    writeCookie(name, encodeText(value), { domain, path, maxAge: days && days * secondsPerDay });
  },
};
