import type { TubeError } from "../shared/tube-error";

/** Hands what goes wrong while the page is assembled to the error reporter, also before that has loaded. */
export default function () {
  window.addEventListener("pushTubeError", (event) => {
    const { code, message, data = [], sampling } = (event as CustomEvent<TubeError>).detail;
    const record: Record<string, unknown> = { type: "manual", code, message };
    if (sampling) record.sampling = sampling;
    data.forEach((value, at) => {
      record[`c${at + 1}`] = value;
    });
    const page = window as any;
    page.Faultline2 ??= [];
    page.Faultline2.push(record);
  });
}
