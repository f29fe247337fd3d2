/**
 * What the progressive container Tavrix knows of its environment: its app worker is asked until it answers.
 * An empty object when there is no container, or no answer within `timeout` milliseconds.
 */
export function fetchEnvInfo({ timeout = 1000 } = {}): Promise<object> {
  const { tavrix } = window as any;
  if (!tavrix) return Promise.resolve({});
  return new Promise((resolve) => {
    const end = (environment: object) => {
      clearInterval(asking);
      clearTimeout(timer);
      removeEventListener("message", receive);
      resolve(environment);
    };
    const receive = ({ origin, data }: MessageEvent) => {
      if (origin === location.origin && data?.type === "env-info") end(data.env);
    };
    const ask = () => {
      try {
        tavrix.postMessage({ type: "fetch-env-info" }, "AppWorker");
      } catch (error) {
        console.warn("the container can't be asked for its environment", error);
      }
    };
    addEventListener("message", receive);
    const timer = setTimeout(end, timeout, {});
    const asking = setInterval(ask, 40);
    ask();
  });
}
