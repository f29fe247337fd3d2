import { asRecord, asString, type UnknownRecord } from "../../../shared/objects";
import { readEntries, type Texts } from "../../module-data";
import { builtInForm } from "./built-in-data";

export type Option = Texts<"label" | "value">;
export type FormSettings = ReturnType<typeof readFormSettings>;

/** What the data lacks is taken from the built-in data: without labels or options nobody could apply. */
export function readFormSettings(data: UnknownRecord) {
  return {
    popupButton: textsOver(builtInForm.popupButton, data.popupButton),
    consult: textsOver(builtInForm.consult, data.consult),
    formHeader: textsOver(builtInForm.formHeader, data.formHeader),
    formContent: textsOver(builtInForm.formContent, data.formContent),
    formFooter: textsOver(builtInForm.formFooter, data.formFooter),
    brand_origin: optionsOver(builtInForm.brand_origin, data.brand_origin),
    mainIndustryList: optionsOver(builtInForm.mainIndustryList, data.mainIndustryList),
    SEMCodeTrack: data.SEMCodeTrack,
  };
}

function textsOver<Key extends string>(defaults: Texts<Key>, given: unknown) {
  const texts = { ...defaults };
  for (const key in texts) texts[key] = asString(asRecord(given)[key]) || defaults[key];
  return texts;
}

function optionsOver(defaults: Option[], given: unknown) {
  const options = readEntries(given, "label", "value").filter(({ value }) => value);
  return options.length ? options : defaults;
}
