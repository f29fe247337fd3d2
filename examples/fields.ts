import { element } from "../src/shared/markup";
import { flatMap } from "../src/shared/values/arrays";

/** The names and values of a record, as a list to show. */
export const fieldList = (fields: Record<string, string>) =>
  element(
    "dl",
    { class: "fields" },
    ...flatMap(Object.entries(fields), ([name, value]) => [
      element("dt", {}, name),
      element("dd", {}, value),
    ]),
  );
