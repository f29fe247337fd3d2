import type { Settings } from "../types";

/** "a.b"; "" unless both are known. */
export const pageSpm = ({ spmAPos, spmBPos }: Settings) =>
  spmAPos && spmBPos ? `${spmAPos}.${spmBPos}` : "";

export const partCount = (spm: string) => spm.split(".").length;

/** "a.b.c" for "c", "a.b.c.d" for "c.d". Longer ones name their page already. */
export function withPageSpm(settings: Settings, spm: string) {
  const page = pageSpm(settings);
  return page && spm && partCount(spm) <= 2 ? `${page}.${spm}` : spm;
}
