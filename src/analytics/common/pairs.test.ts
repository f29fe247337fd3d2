/*
 * Checks which values in a logged record survive the removal of credentials, and that a very long
 * text is still handled.
 */
import { expect, test } from "vitest";
import { withoutSecretPairs } from "./pairs";

test.each([
  "msg=Really?&code=FAIL&sid=s12345",
  "star_id=69&cbmq_sid=a1b2c3&platform=iOS",
  "ticket=VIP&code=utf-8&ipSwitch=on1",
  '{"title":"Oat cookie: 12 pcs & more","price":3}',
  '["secret","garden"]',
  "from=https://a.b/?x=1&code=FAIL&sid=12345",
])("what a page logs stays as it is: %s", (gokey) => {
  expect(withoutSecretPairs(gokey)).toBe(gokey);
});

// After a URL's "?" the values c1 and s1 are emptied, while E1001 and s1 stay under the record's
// own names.
test.each([
  ["code=E1001&sid=s1&token=x&user[pass]=y", "code=E1001&sid=s1&token=&user[pass]="],
  ["a=1&from=https://a.b/?x=1&code=c1&sid=s1", "a=1&from=https://a.b/?x=1&code=&sid="],
  ["GET /c?token=x&code=c1", "GET /c?token=&code="],
  ['{"a":"1&2","token":"x"}', '{"a":"1&2","token":""}'],
])("%s is logged as %s", (gokey, safe) => {
  expect(withoutSecretPairs(gokey)).toBe(safe);
});

test("a long text is searched once for a URL", () => {
  // No "?" follows the slashes, so sid still counts as the record's own name.
  expect(withoutSecretPairs(`${":/".repeat(500_000)}&sid=s1`).slice(-7)).toBe("&sid=s1");
});
