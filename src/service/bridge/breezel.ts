/*
 * Installs the app bridge on the window merely by being loaded.
 */
import { installBreezel } from "./install-breezel";

installBreezel();
