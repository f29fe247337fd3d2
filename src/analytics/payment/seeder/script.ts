/*
 * Exports the shared seeder through a CommonJS module object where one is found.
 */
import { commonJsModule } from "../common-js";
import seeder from "./index";

const host = commonJsModule();
if (host) host.exports = seeder;
