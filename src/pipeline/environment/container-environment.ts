import { attempt } from "../../shared/guarded";
import { asRecord } from "../../shared/values/objects";

const defaultTimeoutMs = 1000;
/** The app worker may start after the page, and misses what is sent before. */
const retryIntervalMs = 40;

/**
 * What the progressive container Tavrix knows of its environment, requested from its app worker. An empty object
 * when there is no container, or no response within `timeout` milliseconds.
 */
export function fetchEnvInfo({ timeout = defaultTimeoutMs } = {}): Promise<object> {
  const { tavrix } = window;
  if (!tavrix) return Promise.resolve({});
  return new Promise((resolve) => {
    const finish = (environment: object) => {
      clearInterval(retryTimer);
      clearTimeout(timeoutTimer);
      removeEventListener("message", onMessage);
      resolve(environment);
    };
    const onMessage = ({ origin, data }: MessageEvent<unknown>) => {
      const { type, env } = asRecord(data);
      if (origin === location.origin && type === "env-info") finish(asRecord(env));
    };
    const request = () =>
      attempt(
        () => tavrix.postMessage?.({ type: "fetch-env-info" }, "AppWorker"),
        (error) => console.warn("the request for the container's environment failed", error),
      );
    addEventListener("message", onMessage);
    const timeoutTimer = setTimeout(finish, timeout, {});
    const retryTimer = setInterval(request, retryIntervalMs);
    request();
  });
}
