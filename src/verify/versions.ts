/**
 * Holds two version strings as constants for other modules.
 */
export const programVersion = "0.1.36";
export const seedVersion = "1.1.0";
