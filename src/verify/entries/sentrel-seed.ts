/*
 * Puts the classifier's two functions on the window, along with their release.
 */
import version from "release:sentrel-seed";
import { check, validate } from "../site-scripts/classifier";

window.sentrelSeed = { version, validate, check };
