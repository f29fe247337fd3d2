/*
 * Takes in a merchant's application, checks it and keeps it in the marketplace's state. Bad input
 * throws a gateway error that names the field, while a repeated application gets a normal answer
 * with data false and an error code.
 */
import { builtInForm } from "../../../src/merchant/api.ts";
import type { Marketplace } from "../../server/api.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";

/** What merchants have submitted, by mobile number and brand. */
export class Intentions extends Map<string, Record<string, unknown>> {}

const isOneOf = (options: { value: string }[]) => (value: string) =>
  options.some((option) => option.value === value);

const requiredFields: Record<string, (value: string) => boolean> = {
  phone: (value) => /^(0|86|17951)?1\d{10}$/.test(value),
  brandName: (value) => value.trim() !== "",
  brandOrigin: isOneOf(builtInForm.brand_origin),
  mainCategory: isOneOf(builtInForm.mainIndustryList),
  // Any value will do, but the field still goes through requiredString like the others.
  channel: () => true,
};
const optionalFields = ["contactPerson", "email"];

const badField = (name: string) => new GatewayError(`FAIL_BIZ_PARAM_ERROR::参数${name}不正确`);

export function collectIntention(request: ApiRequest, marketplace: Marketplace) {
  const { data } = request;
  for (const [name, isValid] of Object.entries(requiredFields)) {
    if (!isValid(requiredString(request, name))) throw badField(name);
  }
  for (const [name, value] of Object.entries(data)) {
    // Object.hasOwn keeps inherited names such as "toString" from passing as known fields.
    const isKnown = Object.hasOwn(requiredFields, name) || optionalFields.includes(name);
    if (!isKnown || typeof value !== "string") throw badField(name);
  }
  const intentions = marketplace.state(Intentions);
  // Both values form the key, so one number can apply for several brands.
  const key = `${data.phone} ${data.brandName}`;
  if (intentions.has(key)) return { data: false, errorCode: "DATA_IS_EXIST" };
  intentions.set(key, data);
  return { data: true };
}
