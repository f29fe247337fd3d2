import type { Step } from "../types";

/** Sets the flag that chooses the transport of an H5 request; none for a combination that no transport serves. */
export const chooseMethod: Step = function (next) {
  const { params, options } = this;
  const { type, dataType } = params;
  if (type === "post") options.postJSON = true;
  else if (type === "get") {
    if (dataType === "jsonp") options.getJSONP = true;
    if (dataType === "originaljsonp") options.getOriginalJSONP = true;
    if (dataType === "json") options.getJSON = true;
  }
  next();
};
