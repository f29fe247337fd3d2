import { provideBreezel } from "./breezel";
import { startContainer } from "./start";

startContainer("app", () => {
  provideBreezel();
  // The app's page loader; its presence tells pages that it may have fetched their data ahead.
  (window as any).TurboWeb ??= {};
});
