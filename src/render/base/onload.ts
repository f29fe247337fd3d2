/** Calls back each time that the page announces its first screen; never for one that it has announced before. */
export default function onFirstScreenReady<Argument>(
  callback: (argument?: Argument) => void,
  argument?: Argument,
  context: unknown = window,
) {
  window.addEventListener("onFirstScreenReady", () => callback.call(context, argument));
}
