import { quietly } from "../core/debug";
import { appInfo } from "./app-info";

type Callback = (result: unknown) => void;

const ignore = () => {};

/** Calls the app container. Outside it, and until its bridge library has loaded, neither callback runs. */
export function callContainer(
  service: string,
  method: string,
  params: object = {},
  onSuccess: Callback = ignore,
  onFailure: Callback = ignore,
) {
  const [, , appVersion] = appInfo();
  const bridge = window.lib?.breezel;
  if (!appVersion || !bridge || !service || !method) return;
  const receive = (result: unknown) =>
    quietly(() => onSuccess(typeof result === "string" ? JSON.parse(result) : result));
  // A failure also arrives as a rejection, which would be reported as an error of the page.
  quietly(() => Promise.resolve(bridge.call(service, method, params, receive, onFailure)).catch(ignore));
}
