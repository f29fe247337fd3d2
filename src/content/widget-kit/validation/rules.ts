/*
 * Defines the validation rules that forms can name, each a test paired with a message.
 * builtInRules() builds a new table at each call, which the installer hands to the validator and
 * pages can extend. The validator skips rules other than required for an empty value, so the tests
 * here needn't allow for one.
 */
import { mobileBlocks } from "../../../shared/values/mobile-number";
import { type Field, fieldsNamed, fieldValue, verbFor } from "./fields";

/** Rules run with the validator as `this`. */
interface Context {
  form: JQuery;
}

export interface Rule {
  /** True when the value passes. */
  method(this: Context, value: string, field: Field, argument?: unknown): unknown;
  /** "$0" stands for the rule's argument. */
  msg: string | ((this: Context, field: Field, argument?: unknown) => string);
}

const matches = (pattern: RegExp) => (value: string) => pattern.test(value.trim());

/**
 * The first field with the name stands for its group. Undefined if there is none, which makes
 * match and prefill fail.
 */
function valueNamed(form: JQuery, name: unknown) {
  const [field] = fieldsNamed(form, name);
  return field && fieldValue(form, field);
}

/**
 * The separator is escaped, so "." means a dot and not any character.
 */
const datePattern = (separator: string) =>
  ["[12]\\d{3}", "[0-2]\\d", "[0-3]\\d"].join(separator.replace(/\W/g, "\\$&"));
const timePattern = "[0-2]\\d:[0-6]\\d";

const emailAtom = '[^<>()[\\]\\\\.,;:\\s@"]+';
/**
 * Atoms are joined by single dots, so a..b fails, while a quoted part may hold spaces.
 */
const emailLocalPart = `${emailAtom}(\\.${emailAtom})*|".+"`;
/**
 * Either four numbers in brackets, or dotted names of which the last has at least two letters, so
 * c.c fails.
 */
const emailDomain = "\\[\\d{1,3}(\\.\\d{1,3}){3}\\]|([a-zA-Z\\d-]+\\.)+[a-zA-Z]{2,}";

function isUrl(value: string) {
  const url = value.trim();
  // Two names must stand before the ending: a.b.com passes, b.com doesn't. Nothing anchors the
  // end, so a.b.company passes too.
  const pattern = /(https?|ftp):\/\/([\w-]+\.)+[\w-]+\.(com|net|cn|org|me|io|info|xxx)/;
  return pattern.test(url.startsWith("http") ? url : `http://${url}`);
}

export const builtInRules = (): Record<string, Rule> => ({
  required: { method: (value) => value.trim() !== "", msg: (field) => `请${verbFor(field)}` },
  prefill: {
    method(_value, _field, name) {
      return !name || Boolean(valueNamed(this.form, name));
    },
    msg(field, name) {
      const [other] = fieldsNamed(this.form, name);
      return `请先${verbFor(other ?? field)}${other?.title || name}`;
    },
  },
  match: {
    method(value, _field, name) {
      return value.trim() === valueNamed(this.form, name);
    },
    msg: "必须与$0相同",
  },
  number: { method: matches(/^\d+(\.\d*)?$/), msg: "请输入数字" },
  digits: { method: matches(/^\d+$/), msg: "请输入整数" },
  mobile: {
    method: matches(new RegExp(`^0?(1[34578]\\d|${mobileBlocks})\\d{8,9}$`)),
    msg: "请填写正确的手机号码",
  },
  tel: { method: matches(/^\+?\d(-?[\d ])+$/), msg: "请填写正确的电话号码" },
  email: {
    method: matches(new RegExp(`^(${emailLocalPart})@(${emailDomain})$`)),
    msg: "请填写正确的email地址",
  },
  zip: { method: matches(/^[1-9]\d{5}$/), msg: "请填写正确的邮编" },
  date: {
    // Built at each call because the separator comes with the rule: "date=." takes dots, plain
    // "date" takes hyphens.
    method: (value, _field, separator) =>
      new RegExp(`^${datePattern(String(separator || "-"))}$`).test(value.trim()),
    msg: "请填写正确的日期",
  },
  time: { method: matches(new RegExp(`^${timePattern}$`)), msg: "请填写正确的时间" },
  datetime: {
    method: matches(new RegExp(`^${datePattern("-")} ${timePattern}$`)),
    msg: "请填写正确的日期和时间",
  },
  url: { method: isUrl, msg: "请填写正确的网址" },
  minlength: { method: (value, _field, min) => value.trim().length >= Number(min), msg: "长度不能少于$0" },
  maxlength: { method: (value, _field, max) => value.trim().length <= Number(max), msg: "长度不能超过$0" },
  gt: { method: (value, _field, limit) => Number(value) > Number(limit), msg: "必须大于$0" },
  lt: { method: (value, _field, limit) => Number(value) < Number(limit), msg: "必须小于$0" },
});
