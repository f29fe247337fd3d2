/*
 * Starts the SDK for its effects alone and exports nothing.
 */
import { startExperienceSdk } from "../start";

startExperienceSdk();
