import { decodeSafely } from "../../src/shared/query.ts";
import type { Call } from "../service.ts";

/**
 * The account service signs a visitor in with this cookie on the site's domain; it holds the nick,
 * URI-encoded. Only servers read it.
 */
export const sessionCookie = "_session_";

export function visitorOf({ cookies }: Pick<Call, "cookies">) {
  const session = cookies[sessionCookie];
  return { nick: session && decodeSafely(session), cookies };
}
