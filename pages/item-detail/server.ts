// What the server that serves this page has to know.

/** Gives way to a script that sets `_DATA_Detail`, `_DATA_Mdskip` and, in an embedded flow, `_DATA_Scene`. */
export const documentsMarker = "<!-- documents -->";

/** Items of the dev server that between them use the whole model. */
export const sampleItems = {
  "Two properties, one pair sold out": "680412350017",
  "No SKUs, with a coupon": "680412353588",
  "Services and instalments": "680412428579",
  "A bundle": "680412499999",
  "Not yet on sale": "680412464289",
  "Not deliverable here": "680412442863",
  "Off the shelf": "680412457147",
  "Saved addresses": "680412453576",
  "Supermarket, with a store chooser": "680412392869",
  "A marketplace seller": "680412450005",
};
