const firstPauseMs = 3000;
const growth = 3;

/**
 * Resolves when it is worth asking again for what has failed `tries` times: the connection is back, or a pause is
 * over, each longer than the one before. Browsers call themselves online on a line that leads nowhere:
 * https://developer.mozilla.org/docs/Web/API/Navigator/onLine
 */
export function whenLineMayBeBack(tries: number) {
  return new Promise<void>((resolve) => {
    const finish = () => {
      clearTimeout(timer);
      window.removeEventListener("online", finish);
      resolve();
    };
    const timer = setTimeout(finish, firstPauseMs * growth ** (tries - 1));
    window.addEventListener("online", finish);
  });
}
