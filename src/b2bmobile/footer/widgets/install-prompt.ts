/** The browser's offer to put the site on the home screen. */
export interface InstallPromptEvent extends Event {
  prompt(): Promise<unknown>;
  userChoice: Promise<{ outcome: string }>;
}

/** From now on, holds the browser's own prompt back for our widgets. */
export function keepInstallPrompts(onOffer?: () => void) {
  window.addEventListener("beforeinstallprompt", (event) => {
    event.preventDefault();
    window.pwaInstallEvent = event;
    onOffer?.();
  });
}

/** Shows the browser's prompt, and says whether the visitor has accepted. */
export async function promptToInstall(event: InstallPromptEvent) {
  // The browser refuses a second prompt of one event. The choice is then that of the first.
  Promise.resolve(event.prompt()).catch(() => {});
  return (await event.userChoice).outcome !== "dismissed";
}
