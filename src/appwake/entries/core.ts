/*
 * Loading this script is enough to install the library.
 */
import { installLibrary } from "../core/start";

installLibrary();
