import { mobileBlocks } from "../../../shared/values/mobile-number";

export type FieldName = "contactPerson" | "phone" | "email" | "brandName" | "brandOrigin" | "mainCategory";

/** By field: its value, or its error. A field that was never touched is absent. */
export type ByField = Partial<Record<FieldName, string>>;

interface Rule {
  required?: true;
  /** The error, or "" for a value that passes. It goes before the check for emptiness. */
  format?(value: string): string;
}

const requiredMessage = "必填字段";
const mainlandMobile = new RegExp(`^(0|86|17951)?(${mobileBlocks})\\d{8}$`);
/** Text may stand around the address, so its core is all there is to look for. */
const holdsEmail = /\w@\w+(-\w+)*\.\w/;

export const rules: Record<FieldName, Rule> = {
  contactPerson: {},
  phone: { required: true, format: (value) => (mainlandMobile.test(value) ? "" : "手机号码不正确") },
  email: { format: (value) => (isNull(value) || holdsEmail.test(value) ? "" : "邮箱格式不正确") },
  brandName: { required: true },
  brandOrigin: { required: true },
  mainCategory: { required: true },
};

const isNull = (value?: string) => !value;

/** What to show under the field; "" when its value passes. */
export function errorOf(name: FieldName, value = "") {
  const { required, format } = rules[name];
  return format?.(value) || (required && isNull(value) ? requiredMessage : "");
}

/** The errors of the fields that fail, in the order of the form. */
export function findErrors(values: ByField) {
  const errors: ByField = {};
  for (const name of Object.keys(rules) as FieldName[]) {
    const error = errorOf(name, values[name]);
    if (error) errors[name] = error;
  }
  return errors;
}
