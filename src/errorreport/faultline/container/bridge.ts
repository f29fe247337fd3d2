import type { BreezelBridge } from "../../../platform/hosts/breezel";
import { parseJson } from "../../../shared/values/parse-json";
import { quietly } from "../core/debug";
import { build } from "../core/page-state";
import { appInfo } from "./app-info";

export type Callback = (result?: unknown) => void;

/** The bridge by which a service of the app container can be called; none outside it, or before it has loaded. */
export type BridgeFinder = (service?: string) => BreezelBridge | undefined;

const callable = (bridge?: BreezelBridge) => (typeof bridge?.call === "function" ? bridge : undefined);

export const libBridgeByAppToken: BridgeFinder = () => {
  const [, , appVersion] = appInfo();
  return appVersion ? callable(window.lib?.breezel) : undefined;
};

/** The network is also asked for in containers that name no version. */
const hasContainerToken = (service?: string) =>
  navigator.userAgent.includes(service === "BZQNetwork" ? "Breezel" : "Breezel/");

export const libBridgeByContainerToken: BridgeFinder = (service) =>
  hasContainerToken(service) ? callable(window.lib?.breezel) : undefined;

export const globalBridgeByContainerToken: BridgeFinder = (service) =>
  hasContainerToken(service) ? callable(window.Breezel) : undefined;

export const isInContainer = () => !!build.findBridge();

const ignore = () => {};

/** Calls the app container. Outside it, and until its bridge library has loaded, neither callback runs. */
export function callContainer(
  service: string,
  method: string,
  params: object = {},
  onSuccess: Callback = ignore,
  onFailure: Callback = ignore,
) {
  const bridge = build.findBridge(service);
  if (!bridge || !service || !method) return;
  const receive = (result: unknown) =>
    quietly(() => onSuccess(typeof result === "string" ? (parseJson(result) ?? result) : result));
  // A failure also arrives as a rejection, which would be reported as an error of the page.
  quietly(() => Promise.resolve(bridge.call(service, method, params, receive, onFailure)).catch(ignore));
}
