import { type ContainerName, containerOf, containers } from "../containers";
import { stayInContainer } from "./stay";

/** Makes the page believe that it is in a container; `provide` puts the container's objects on it. */
export function startContainer(name: ContainerName, provide: () => void) {
  const phone = "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Mobile";
  const userAgent = `${phone} ${containers[name].token}`;
  if (!containerOf(new URLSearchParams(), navigator.userAgent)) {
    Object.defineProperty(navigator, "userAgent", { get: () => userAgent, configurable: true });
  }
  stayInContainer(name);
  provide();
}
