/** What a page's address says of the advertisement or the partner that brought the visitor, values as they stand. */
export function affiliateParameters(address: string) {
  const values = readPairs(address);
  const { orvq_trackid, zvh_adlume, pid = "", bc_fl_src } = values;
  const found: Record<string, string>[] = [];
  if (orvq_trackid) found.push({ orvq_trackid });
  else if (zvh_adlume === "true") found.push({ zvh_adlume, pid });
  if (bc_fl_src) found.push({ bc_fl_src });
  return found;
}

/** Pairs also count in an address without "?"; of a value that holds "=" the first part does. */
function readPairs(address: string) {
  const values: Record<string, string> = {};
  for (const pair of address.slice(address.indexOf("?") + 1).split("&")) {
    const [name, value] = pair.split("#")[0]!.split("=");
    if (value !== undefined) values[name!] = value;
  }
  return values;
}
