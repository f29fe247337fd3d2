/*
 * Checks errorOf with sample values for single fields, and the built-in brand origins for their
 * number and spelling. An empty third column means that the value passes.
 */
import { expect, test } from "vitest";
import { builtInForm } from "./built-in-data";
import { errorOf, type FieldName } from "./rules";

const badPhone = "手机号码不正确";
const badEmail = "邮箱格式不正确";

// With undefined, errorOf sees what an untouched field gives it. "8613812345678" passes because 86
// may precede the eleven digits; "138123456789" is one digit too long.
test.each<[FieldName, string | undefined, string]>([
  ["phone", undefined, badPhone],
  ["phone", "14512345678", ""],
  ["phone", "19912345678", ""],
  ["phone", "15412345678", badPhone],
  ["phone", "14012345678", badPhone],
  ["phone", "8613812345678", ""],
  ["phone", "1795116612345678", ""],
  ["phone", "138123456789", badPhone],
  ["email", "", ""],
  ["email", "write to a.b+c@my-shop.co.uk, please", ""],
  ["email", "a@b", badEmail],
  ["email", "a@b-.c", badEmail],
  ["brandName", "", "必填字段"],
  ["contactPerson", "", ""],
])("%s: %j", (name, value, error) => {
  expect(errorOf(name, value)).toBe(error);
});

test("187 different brand origins, in the service's spelling", () => {
  // Duplicates collapse in the set, so a repeated origin would bring its size below 187.
  const values = new Set(builtInForm.brand_origin.map(({ value }) => value));
  expect(values.size).toBe(187);
  for (const name of ["Hong_Kong(China)", "Bermuda_Is.", "Antigua_and_Barbuda"]) {
    expect(values).toContain(`origin_${name}`);
  }
});
