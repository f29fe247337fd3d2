/** The Network Information API; Safari and Firefox lack it. */
export interface NetworkInformation extends Partial<EventTarget> {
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
  }
}

export const connection = (): NetworkInformation => navigator.connection || {};
