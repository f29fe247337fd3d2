import { check, validate } from "../site-scripts/classifier";
import { seedVersion } from "../versions";

window.sentrelSeed = { version: seedVersion, validate, check };
