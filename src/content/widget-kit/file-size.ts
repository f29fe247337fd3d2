declare global {
  interface JQueryStatic {
    filesize: typeof filesize;
  }
}

const units = ["B", "kB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"];

/** A byte count with its unit; `round` is the number of decimals. */
export function filesize(size: unknown, { round = 2 } = {}) {
  const bytes = Number(size);
  if (!Number.isFinite(bytes) || bytes < 0) throw new Error("无效的size参数");
  // The unit changes at 1000 though it is worth 1024, so no value has four digits.
  const magnitude = Math.floor(Math.log(bytes) / Math.log(1000));
  const exponent = Math.min(Math.max(magnitude, 0), units.length - 1);
  return (bytes / 1024 ** exponent).toFixed(exponent > 0 ? round : 0) + units[exponent];
}
