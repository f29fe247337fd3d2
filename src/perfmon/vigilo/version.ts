/**
 * Exports one version string, so that its importers share a single value.
 */
export const version = "2.3.17";
