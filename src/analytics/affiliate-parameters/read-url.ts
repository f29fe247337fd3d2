/** What a page's URL says of the advertisement or the partner that brought the visitor. Values are not decoded. */
export function affiliateParameters(url: string) {
  const values = readPairs(url);
  const { orvq_trackid, zvh_adlume, pid = "", bc_fl_src } = values;
  const found: Record<string, string>[] = [];
  if (orvq_trackid) found.push({ orvq_trackid });
  else if (zvh_adlume === "true") found.push({ zvh_adlume, pid });
  if (bc_fl_src) found.push({ bc_fl_src });
  return found;
}

/** Pairs also count in a URL without "?"; a value ends at its first "=" or "#". */
function readPairs(url: string) {
  const values: Record<string, string> = {};
  for (const pair of url.slice(url.indexOf("?") + 1).split("&")) {
    const [name = "", value] = pair.replace(/#.*/, "").split("=");
    if (value !== undefined) values[name] = value;
  }
  return values;
}
