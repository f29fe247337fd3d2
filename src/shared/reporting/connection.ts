/** The Network Information API; Safari and Firefox lack it. */
interface NetworkInformation extends Partial<EventTarget> {
  type?: string;
  effectiveType?: string;
  /** Milliseconds. */
  rtt?: number;
  /** Megabits per second. */
  downlink?: number;
}

declare global {
  interface Navigator {
    connection?: NetworkInformation;
    mozConnection?: NetworkInformation;
    webkitConnection?: NetworkInformation;
  }
}

export const connection = (): NetworkInformation => navigator.connection || {};

/** Calls back with the connection now and at each change; never where the browser doesn't describe it. */
export function watchConnection(onChange: (connection: NetworkInformation) => void) {
  const current = navigator.connection || navigator.mozConnection || navigator.webkitConnection;
  if (!current) return;
  onChange(current);
  current.addEventListener?.("change", () => onChange(current));
}
