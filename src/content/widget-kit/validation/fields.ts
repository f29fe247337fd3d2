export type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

export const fieldSelector = "input, select, textarea";

export const fieldsOf = (form: JQuery) => form.find<Field>(fieldSelector).get();

export const fieldsNamed = (form: JQuery, name: unknown) =>
  fieldsOf(form).filter((field) => field.name === name);

const isCheckable = (field: Field) => field.type === "checkbox" || field.type === "radio";

/** Of a check box or radio, the value of whichever is checked in its group. */
export function fieldValue(form: JQuery, field: Field) {
  if (!isCheckable(field)) return field.value;
  return fieldsNamed(form, field.name).find((member) => member.matches(":checked"))?.value ?? "";
}

/** What a visitor does with such a field. */
export const verbFor = (field: Field) =>
  isCheckable(field) || field instanceof HTMLSelectElement ? "选择" : "填写";
