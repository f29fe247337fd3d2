import { asRecord, asString, type UnknownRecord } from "../../../shared/values/objects";
import { readEntries, readTexts, type Texts } from "../../module-data";
import { builtInForm } from "./built-in-data";

export type Option = Texts<"label" | "value">;
export type FormSettings = ReturnType<typeof readFormSettings>;

/** What the data lacks is taken from the built-in data: without labels or options nobody could apply. */
export function readFormSettings(data: UnknownRecord) {
  return {
    popupButton: textsOver(builtInForm.popupButton, data.popupButton),
    consult: textsOver(builtInForm.consult, data.consult),
    formHeader: textsOver(builtInForm.formHeader, data.formHeader, ["subTitle"]),
    formContent: textsOver(builtInForm.formContent, data.formContent),
    formFooter: readFooter(asRecord(data.formFooter)),
    brand_origin: optionsOver(builtInForm.brand_origin, data.brand_origin),
    mainIndustryList: optionsOver(builtInForm.mainIndustryList, data.mainIndustryList),
    SEMCodeTrack: data.SEMCodeTrack,
  };
}

/** Editors may blank the `optional` texts; the others are needed to use the form. */
function textsOver<Key extends string>(defaults: Texts<Key>, given: unknown, optional: NoInfer<Key>[] = []) {
  const texts = { ...defaults };
  for (const key in texts) {
    const text = asRecord(given)[key];
    texts[key] = text === "" && optional.includes(key) ? "" : asString(text) || defaults[key];
  }
  return texts;
}

function readFooter(given: UnknownRecord) {
  const footer = textsOver(builtInForm.formFooter, given, ["title", "subTitle"]);
  // The editors' own name for a document must not lead to a built-in one.
  for (const link of ["linkOne", "linkTwo"] as const) {
    const text = `${link}Text` as const;
    if (typeof given[text] === "string") Object.assign(footer, readTexts(given, text, link));
  }
  return footer;
}

function optionsOver(defaults: Option[], given: unknown) {
  const options = readEntries(given, "label", "value").filter(({ value }) => value);
  return options.length ? options : defaults;
}
