/** What went wrong while a page was assembled; `code` is "tubes_<ability>-ability_<what>". */
export interface TubeError {
  code: string;
  message: string;
  data?: unknown[];
  /** One in how many is reported. */
  sampling?: number;
}

export function pushTubeError(error: TubeError) {
  window.dispatchEvent(new CustomEvent("pushTubeError", { detail: error }));
}
