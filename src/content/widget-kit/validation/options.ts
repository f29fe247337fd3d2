import type { Field } from "./fields";
import type { Validator } from "./validator";

/** One message, or [when empty, when wrong]. A single one is not for an empty field. */
type Message = string | [string, string];

export interface ValidateOptions {
  /** The markup of an error; the message replaces "$errorMsg". */
  errorTpl: string;
  inputErrorClass: string;
  placeError(this: Validator, field: JQuery<Field>, error: JQuery): void;
  highlight(this: Validator, field: JQuery<Field>, error: JQuery, errorClass: string): void;
  unhighlight(this: Validator, field: JQuery<Field>, error: JQuery, errorClass: string): void;
  /** By field name and rule name, the argument; a function is the field's own test. */
  rules?: Record<string, Record<string, unknown>>;
  /** By field name. */
  messages?: Record<string, Message | ((this: Validator, field: Field, argument: unknown) => Message)>;
  /** False blocks the submission. */
  success(this: Validator, form: JQuery): unknown;
  fail(this: Validator, fields: Field[], form: JQuery): void;
}

function placeError(field: JQuery<Field>, error: JQuery) {
  const places = [field.closest(".controls-wrap"), field.closest(".controls"), field.parent()];
  places.find((place) => place.length > 0)?.append(error);
}

export const defaults: ValidateOptions = {
  errorTpl:
    '<div class="korb-msg msg-error help-inline" role="alert">' +
    '<div class="msg-con"><span>$errorMsg</span></div><i class="msg-icon"></i></div>',
  inputErrorClass: "input-error",
  placeError,
  highlight(field, error, errorClass) {
    field.addClass(errorClass);
    placeError(field, error);
    error.show();
  },
  unhighlight(field, error, errorClass) {
    if (!error.is(":visible")) return;
    field.removeClass(errorClass);
    error.hide();
  },
  success() {},
  fail() {},
};
