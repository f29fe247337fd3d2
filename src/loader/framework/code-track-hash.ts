import { codeTrackHashMultiplier } from "../../shared/settings/mall";

/** The signed 32-bit hash by which the collector checks a record's query. */
export function codeTrackHash(query: string) {
  let hash = 0;
  for (let index = 0; index < query.length; index++)
    hash = (Math.imul(hash, codeTrackHashMultiplier) + query.charCodeAt(index)) | 0;
  return hash;
}
