/*
 * Installs the missing AMD globals as soon as the script runs.
 */
import { installAmdShim } from "../amd-shim";

installAmdShim();
