import { Url } from "../../shared/url";

/** The parts of a page's address; an unreadable one has no path and no query. */
export function readAddress(address: string, complaint = "data-loader parse page url error") {
  try {
    return new Url().parse(address);
  } catch (error) {
    console.error(complaint, error);
  }
}

/** The page's number in the page builder, the last part of "zvh_pid"; nothing when the address has none. */
export function pageIdOf(pid: unknown) {
  return pid ? String(pid).split("-").pop()! : undefined;
}
