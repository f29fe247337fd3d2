/*
 * Draws the intention form's inputs and selects in a common frame with label, required mark and
 * error text. Field draws the frame, and controlProps gives the control the matching attributes.
 * Values are not kept here: input and change events pass the current one to the caller's onChange.
 */
import { type ComponentChildren, h } from "../../../platform/components";
import type { Option } from "./form-data";
import { type FieldName, rules } from "./rules";

export interface FieldProps {
  name: FieldName;
  label: string;
  errorInfo?: string;
  /** `isDone` is false while the visitor is still typing. */
  onChange(value: string, isDone: boolean): void;
}

type ControlEvent = { currentTarget: { value: string } };

/**
 * Ties label, control and error text together. It depends on the name alone, so a field name may
 * appear just once in a document.
 */
const idOf = (name: FieldName) => `intention-${name}`;

/**
 * Field draws the error paragraph even without a message, so aria-describedby has a target before
 * the first error.
 */
const controlProps = ({ name, errorInfo, onChange }: FieldProps) => ({
  id: idOf(name),
  name,
  required: rules[name].required,
  "aria-invalid": !!errorInfo,
  "aria-describedby": `${idOf(name)}-error`,
  onInput: ({ currentTarget }: ControlEvent) => onChange(currentTarget.value, false),
  onChange: ({ currentTarget }: ControlEvent) => onChange(currentTarget.value, true),
});

function Field({ name, label, errorInfo, children }: FieldProps & { children: ComponentChildren }) {
  return (
    <div className="intention-field">
      <label htmlFor={idOf(name)}>
        {label}
        {rules[name].required && <span aria-hidden="true">*</span>}
      </label>
      {children}
      <p id={`${idOf(name)}-error`} className="intention-error" lang="zh-CN">
        {errorInfo}
      </p>
    </div>
  );
}

interface InputProps extends FieldProps {
  type?: "text" | "tel";
  inputMode?: "numeric" | "email";
  autoComplete?: string;
}

/**
 * type, inputMode and autoComplete are split off for the input alone; the rest serves both the
 * frame and controlProps.
 */
export function FormInputField({ type = "text", inputMode, autoComplete, ...field }: InputProps) {
  return <Field {...field}>{h("input", { ...controlProps(field), type, inputMode, autoComplete })}</Field>;
}

/**
 * The first option is a hint: selected at the start, but disabled and hidden, so it can't be
 * picked from the list.
 */
export function FormSelectField({ options, ...field }: FieldProps & { options: Option[] }) {
  return (
    <Field {...field}>
      <select {...controlProps(field)}>
        <option value="Select" selected disabled hidden>
          Select
        </option>
        {options.map(({ label, value }) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      </select>
    </Field>
  );
}
