import { appToken } from "../../shared/app-token";
import { quietly } from "./quietly";

export const isAppleLike = () => /Mac OS X/i.test(navigator.userAgent);

/** The code of the group's app that shows the page, such as "VNDQ"; nothing on other pages. */
export function appCode() {
  const { name } = appToken() || { name: "" };
  return /Android|iPhone;|iPad;/.test(navigator.userAgent) && name;
}

/** Calls the app container; outside it nothing happens and nobody answers. */
export function callContainer(
  service: string,
  method: string,
  params: object,
  success: (answer: any) => void = nothing,
) {
  const receive = (answer: unknown) =>
    quietly(() => success(typeof answer === "string" ? JSON.parse(answer) : answer));
  const { breezel } = (window as any).lib || {};
  if (appCode() && breezel) {
    // A failure also arrives as a rejection, which nobody waits for.
    quietly(() => Promise.resolve(breezel.call(service, method, params, receive, nothing)).catch(nothing));
  }
}

const nothing = () => {};
