/*
 * Mounts small forms and compares their visible error text and the result of submitting.
 * mountForm() returns the helpers: errorFor() sets field a and fires an event that the validator
 * listens to, while submit() runs the submit handlers without leaving the page, so false means
 * blocked. Rules added with setRule() go into one table for the page, not into a single form.
 */
import { expect, test, vi } from "vitest";
import type { ValidateOptions } from "../validation/options";
import { mount } from "./kit-for-tests";

function mountForm(fields: string, options?: Partial<ValidateOptions>) {
  const form = mount(`<form>${fields}</form>`).validate(options);
  const errors = () => form.find(".msg-error:visible").text();
  const errorFor = (value: string) => {
    form.find("[name=a]").val(value).trigger("update");
    return errors();
  };
  return { form, errors, errorFor, submit: () => form.triggerHandler("submit") };
}

test.each([
  ["required", ["a"], ["", " "], "请填写"],
  ["number", ["", "1", " 1. ", "1.5"], ["1a", "1-2"], "请输入数字"],
  ["digits", ["12"], ["1.5"], "请输入整数"],
  [
    "mobile",
    ["13800138000", "138001380001", "013800138000", "19912345678"],
    ["12800138000"],
    "请填写正确的手机号码",
  ],
  ["tel", ["+86 571-8888 0000"], ["1", "1--2", "12-"], "请填写正确的电话号码"],
  ["email", ["a.b@c.cn", '"a b"@[1.2.3.4]'], ["a..b@c.cn", "a@c.c", "a\\b@c.cn"], "请填写正确的email地址"],
  ["zip", ["310000"], ["010000"], "请填写正确的邮编"],
  ["date", ["2024-01-31"], ["2024/01/31"], "请填写正确的日期"],
  ["date=.", ["2024.01.31"], ["2024-01-31"], "请填写正确的日期"],
  ["time", ["29:69"], ["9:00"], "请填写正确的时间"],
  ["datetime", ["2024-01-31 09:00"], ["2024-01-31"], "请填写正确的日期和时间"],
  ["url", ["a.b.com", "https://a.b.company"], ["b.com"], "请填写正确的网址"],
  ["minlength=3", ["abc"], ["ab "], "长度不能少于3"],
  ["maxlength=3", ["abc "], ["abcd"], "长度不能超过3"],
  ["gt=9", ["10"], ["9", "x"], "必须大于9"],
  ["lt=9", ["8"], ["10"], "必须小于9"],
  ["match=b", ["same "], ["other"], "必须与b相同"],
  ["prefill=c", [""], ["x"], "请先选择城市"],
  ["|digits||minlength=2=9", ["12"], ["1"], "长度不能少于2"],
])("%s", (rules, passing, failing, message) => {
  // Field b is what match=b compares with. The select has no options, so its value is "" and
  // prefill=c rejects typed text.
  const others = '<input name="b" value="same"><select name="c" title="城市"></select>';
  const { errorFor } = mountForm(`<input name="a" data-rules="${rules}">${others}`);
  // The failing values go first, so the passing ones also prove that an error already on show goes
  // away.
  expect([...failing, ...passing].map(errorFor)).toEqual([
    ...failing.map(() => message),
    ...passing.map(() => ""),
  ]);
});

// Each row has the page's entry for field a, then the errors for an empty value and for "x", which
// is shorter than 3. A single string leaves the empty case to the markup, and "$&" must come out
// unchanged.
test.each<[NonNullable<ValidateOptions["messages"]>[string] | undefined, string[]]>([
  [undefined, ["empty", "wrong 3"]],
  [
    ["A", "B"],
    ["A", "B"],
  ],
  ["C $&", ["empty", "C $&"]],
  [() => ["F", "G$0"], ["F", "G3"]],
])("the page's messages %j", (entry, expected) => {
  const field =
    '<input name="a" data-rules="required|minlength=3" data-empty-msg="empty" data-error-msg="wrong $0">';
  const { errorFor } = mountForm(field, { messages: entry ? { a: entry } : {} });
  expect(["", "x"].map(errorFor)).toEqual(expected);
});

test("a submission is blocked until every field passes, or the validator is disabled", () => {
  const fail = vi.fn();
  const radios =
    '<input type="radio" name="r" value="1" data-rules="required"><input type="radio" name="r" value="2">';
  // The function replaces the test of digits, but the rule's message stays, so "1" fails with the
  // text for digits.
  const rules = { a: { digits: (field: HTMLInputElement) => field.value === "own test" } };
  const { form, errors, errorFor, submit } = mountForm(`<input name="a" value="1">${radios}`, {
    rules,
    fail,
  });
  expect([submit(), errors(), fail.mock.calls[0]![0].length]).toEqual([false, "请输入整数请选择", 2]);
  expect(document.activeElement).toBe(form.find("input")[0]);
  form.validate("disable");
  expect([submit(), errors()]).toEqual([true, ""]);
  // Checking the second radio satisfies the rule on the first, because the value is read from
  // whichever member of the group is checked.
  form.validate("enable").find("[value=2]").prop("checked", true);
  expect([errorFor("own test"), submit()]).toEqual(["", true]);
});

test("a rule without a message still blocks the submission", () => {
  jQuery.validate.setRule("never", () => false);
  expect(mountForm('<input name="a" value="1" data-rules="never">').submit()).toBe(false);
});

test("pages add rules and show errors of their own; an unknown rule throws", () => {
  const { form, errors, errorFor } = mountForm('<input name="a" data-rules="even">');
  expect(() => errorFor("1")).toThrow("未定义的校验规则：even");
  // Rules are looked up at each check, so a form built before setRule() finds the new one.
  jQuery.validate.setRule("even", (value) => Number(value) % 2 === 0, "odd");
  jQuery.validate.setMsg("even", "not even");
  expect(errorFor("1")).toBe("not even");
  form.validate("showError", "a", "taken");
  expect(errors()).toBe("taken");
  form.validate("hideError", "a");
  expect([errors(), form.find(".input-error").length]).toEqual(["", 0]);
});
