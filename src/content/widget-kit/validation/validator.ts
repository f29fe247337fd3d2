/*
 * Checks a form's fields against named rules and shows or hides their errors. Field events and
 * submission both lead to check(), which takes the rules from markup and options, stops at the
 * first that fails and calls showError(). The rule table is shared by all forms, while options,
 * error elements and the disabled flag belong to one validator. Error elements are kept by field
 * and rule, so that a later check can hide what an earlier one showed.
 */
import { asString, hasOwn } from "../../../shared/values/objects";
import { type Field, fieldSelector, fieldsNamed, fieldsOf, fieldValue } from "./fields";
import { defaults, type ValidateOptions } from "./options";
import type { Rule } from "./rules";

type FieldOrName = Field | JQuery<Field> | string;

/**
 * Ignores inherited properties, so a field or rule called "constructor" isn't taken for an entry.
 */
const own = <Value>(table: Record<string, Value> | undefined, name: string) =>
  table && hasOwn(table, name) ? table[name] : undefined;

export class Validator {
  /** For all forms of the page. */
  static rules: Record<string, Rule> = {};

  /** Without a test, the rule keeps the one that it has. */
  static setRule(name: string, test: Rule["method"] | null | undefined, msg: Rule["msg"] = "") {
    // setMsg() passes no test, so the current one is kept. If there is no such rule, nothing is
    // stored.
    const method = test ?? own(Validator.rules, name)?.method;
    if (method) Validator.rules[name] = { method, msg };
  }

  static setMsg(name: string, msg: Rule["msg"]) {
    Validator.setRule(name, undefined, msg);
  }

  readonly options: ValidateOptions;
  disabled = false;
  /** The error elements, by field name and rule name. */
  readonly errors: Record<string, Record<string, JQuery>> = Object.create(null);

  constructor(
    readonly form: JQuery,
    options?: Partial<ValidateOptions>,
  ) {
    this.options = jQuery.extend({}, defaults, options);
    // Turns off the browser's own checks, which would otherwise stop an invalid form before the
    // submit event.
    form
      .attr("novalidate", "novalidate")
      .on("submit", () => this.maySubmit())
      .on("blur keyup change update", fieldSelector, ({ currentTarget: field }) => {
        if (!this.disabled && !field.disabled) this.check(field);
      });
  }

  disable() {
    this.disabled = true;
    this.hideError();
  }

  enable() {
    this.disabled = false;
  }

  showError(target: FieldOrName, message: string, ruleName = "anonymous") {
    const { errorTpl, placeError, highlight, inputErrorClass } = this.options;
    const field = this.resolve(target);
    const errors = this.errorsOf(field);
    let error = errors[ruleName];
    if (!error) {
      // The replacer function keeps "$&" and the like in the message literal.
      error = errors[ruleName] = jQuery(errorTpl.replace("$errorMsg", () => message));
      placeError.call(this, field, error);
    }
    for (const other of Object.values(errors)) if (other !== error) other.hide();
    highlight.call(this, field, error, inputErrorClass);
    field.trigger("highlight");
  }

  /** Without a rule, all errors of the field; without a field, those of the whole form. */
  hideError(target?: FieldOrName, ruleName?: string) {
    if (!target) {
      for (const field of fieldsOf(this.form)) if (!field.disabled) this.hideError(field);
      return;
    }
    const { unhighlight, inputErrorClass } = this.options;
    const field = this.resolve(target);
    for (const [name, error] of Object.entries(this.errorsOf(field))) {
      if (ruleName && name !== ruleName) continue;
      // The default unhighlight ignores an error that isn't visible, so clearing one rule leaves
      // the mark of another that still shows.
      unhighlight.call(this, field, error, inputErrorClass);
      if (ruleName) field.trigger("unhighlight");
    }
  }

  private resolve(target: FieldOrName) {
    return jQuery<Field>(typeof target === "string" ? fieldsNamed(this.form, target) : target);
  }

  private errorsOf([field]: JQuery<Field>): Record<string, JQuery> {
    // Fields that share a name, such as a radio group, share one set of errors.
    return (this.errors[field?.name || field?.id || ""] ??= {});
  }

  private maySubmit() {
    if (this.disabled) return true;
    const { form, options } = this;
    // filter() doesn't stop at the first failure, so the errors of several fields show together.
    const failing = fieldsOf(form).filter((field) => !this.check(field));
    // A callback that returns nothing lets the form go; just false holds it back.
    if (failing.length === 0) return options.success.call(this, form) !== false;
    failing[0]?.focus();
    options.fail.call(this, failing, form);
    return false;
  }

  /** Shows the error of the first rule that fails; true if none does. */
  private check(field: Field) {
    const value = fieldValue(this.form, field);
    for (const [name, argument] of Object.entries(this.rulesOf(field))) {
      const rule = own(Validator.rules, name);
      if (!rule) throw new Error(`未定义的校验规则：${name}`);
      // An empty value counts as left out: "minlength=3" alone accepts it, and required has to be
      // named to reject it.
      if (value === "" && name !== "required") {
        this.hideError(field);
        continue;
      }
      // A function from the options replaces the rule's test, but the rule must still exist and
      // can supply the message.
      const passes =
        typeof argument === "function"
          ? argument.call(this, field)
          : rule.method.call(this, value, field, argument);
      if (!passes) {
        const message = this.pageMessage(field, name, argument) || this.ruleMessage(field, rule, argument);
        const filledIn = message.replace("$0", () => asString(argument));
        this.showError(field, filledIn, name);
        return false;
      }
      this.hideError(field, name);
    }
    return true;
  }

  /** `data-rules="required|minlength=6"`, and then the page's options: the argument of each rule. */
  private rulesOf(field: Field) {
    const rules: Record<string, unknown> = {};
    for (const entry of field.dataset.rules?.split("|") ?? []) {
      // "minlength=6" gives the text "6", "required" gives undefined, and anything after a second
      // "=" is dropped.
      const [name, argument] = entry.split("=");
      if (name) rules[name] = argument;
    }
    // The options come last, so they win over the markup for the same rule.
    return { ...rules, ...own(this.options.rules, field.name) };
  }

  private ruleMessage(field: Field, { msg }: Rule, argument: unknown) {
    return asString(typeof msg === "function" ? msg.call(this, field, argument) : msg);
  }

  /** What the page says instead of the rule's message: in its options, or else in the markup. */
  private pageMessage(field: Field, ruleName: string, argument: unknown) {
    const entry = own(this.options.messages, field.name);
    const message = typeof entry === "function" ? entry.call(this, field, argument) : entry;
    // A single message fills whenWrong alone, so an empty field falls back to data-empty-msg and
    // then to the rule's message.
    const [whenEmpty, whenWrong] = Array.isArray(message) ? message : [undefined, message];
    const { emptyMsg, errorMsg } = field.dataset;
    return ruleName === "required" ? whenEmpty || emptyMsg : whenWrong || errorMsg;
  }
}
