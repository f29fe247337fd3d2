import type { BreezelBridge } from "../../platform/hosts/breezel";
import { appToken, containerVersion } from "../../shared/app-token";
import { compareVersions } from "../../shared/versions";
import { quietly } from "./quietly";

export const isAppleLike = () => /Mac OS X/i.test(navigator.userAgent);

let known: (string | undefined)[] | undefined;

/** System, app code, app version and container version, as far as the page runs in one of the group's apps. */
export function appInformation() {
  if (!known) {
    const system = /Android|(iPhone|iPad);/.exec(navigator.userAgent);
    const app = system && appToken();
    known = [system ? (system[1] ? "iOS" : "Android") : "Other"];
    if (app) known.push(app.name, app.version, containerVersion());
  }
  return known;
}

/** A rule names the wanted system, app code, least app version and least container version; "" takes any. */
export function isMatchApp(rule: string[]) {
  return rule.every((wanted, place) => {
    const value = appInformation()[place];
    return !wanted || (value && (place < 2 ? value === wanted : compareVersions(value, wanted) >= 0));
  });
}

/** The container's bridge; nothing outside the group's apps. */
function bridge(): BreezelBridge | undefined {
  const { breezel } = (window as any).lib || {};
  return appInformation()[2] && breezel && typeof breezel.call === "function" ? breezel : undefined;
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
  quietly(() => {
    bridge()?.call(service, method, params, receive, nothing)?.catch(nothing);
  });
}

const nothing = () => {};
