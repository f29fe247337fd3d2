/// <reference types="jquery" />
import { asRecord, asString, isObject, type UnknownRecord } from "../../shared/values/objects";

/**
 * Counts that are treated as having no cases to show.
 */
const noCases = ["", "0", "-1"];

/** When the request fails, the page keeps what its server wrote. */
function fetchCounts(path: string, show: (counts: UnknownRecord) => void) {
  jQuery.ajax(path, { method: "POST", dataType: "json" }).done((response: unknown) => {
    const { json } = asRecord(response);
    // A response without an object in `json` is handled like a failed request: nothing on the page
    // changes.
    if (isObject(json)) show(json);
  });
}

jQuery(() => {
  fetchCounts("/platform/access", ({ cnt }) => {
    const count = asString(cnt);
    if (count) jQuery("#platform_access_cnt").text(count);
  });
  fetchCounts("/platform/case", ({ caseCnt }) => {
    const count = asString(caseCnt);
    const hasCases = !noCases.includes(count);
    if (hasCases) jQuery("#platform_case_cnt").text(count);
    // One of the two elements is shown and the other hidden: "12" shows `#pcnt2`, "0" shows
    // `#pcnt1`.
    jQuery("#pcnt1").toggle(!hasCases);
    jQuery("#pcnt2").toggle(hasCases);
  });
});
