/*
 * Runs the cookie probe once, as soon as the script is loaded.
 */
import { probeCookies } from "../site-scripts/cookie-probe";

probeCookies();
