interface TransitionSupport {
  end: string;
}

/** `jQuery.support.transition`. A page sets it to false to do without CSS transitions. */
export const transitionSupport = (): TransitionSupport | false => jQuery.support.transition;

export function installTransitionSupport() {
  jQuery.support.transition = "transition" in document.documentElement.style && { end: "transitionend" };
}

/** No end event comes for an element that isn't displayed, or whose style didn't change after all. */
const transitionTimeoutMs = 300;

/** Calls back when the element's transition has ended. Returns a function that cancels the wait. */
export function afterTransition(element: JQuery, endEvent: string, onEnd: () => void) {
  const timer = setTimeout(finish, transitionTimeoutMs);
  element.on(endEvent, onEvent);

  function onEvent({ target, currentTarget }: JQuery.TriggeredEvent) {
    if (target === currentTarget) finish();
  }
  function cancel() {
    clearTimeout(timer);
    element.off(endEvent, onEvent);
  }
  function finish() {
    cancel();
    onEnd();
  }
  return cancel;
}
