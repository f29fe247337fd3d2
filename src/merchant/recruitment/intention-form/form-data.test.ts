/*
 * Checks how readFormSettings fills gaps in the module's data, with one row per rule.
 */
import { expect, test } from "vitest";
import { builtInForm } from "./built-in-data";
import { readFormSettings } from "./form-data";

const { formContent, formFooter, formHeader } = builtInForm;

test.each([
  ["a blank label is filled in", { formContent: { phone: "" } }, { formContent }],
  [
    "a blank hint stays blank",
    { formHeader: { subTitle: "" } },
    { formHeader: { ...formHeader, subTitle: "" } },
  ],
  [
    "a link's own text gets no built-in URL, and a blank one removes the link",
    { formFooter: { linkOneText: "Our terms", linkTwoText: "" } },
    { formFooter: { ...formFooter, linkOneText: "Our terms", linkOne: "", linkTwoText: "", linkTwo: "" } },
  ],
])("%s", (_, data, settings) => {
  // toMatchObject compares only the groups that a row names, so the other settings go unchecked in
  // that row.
  expect(readFormSettings(data)).toMatchObject(settings);
});
