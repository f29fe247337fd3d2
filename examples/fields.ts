import { flatMap } from "../src/shared/arrays";
import { element } from "../src/shared/markup";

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
