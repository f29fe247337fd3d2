declare const module: { exports?: unknown } | undefined;

/** The module that a CommonJS system is running this script as, if one is. */
export const commonJsModule = () => (typeof module === "object" && module?.exports ? module : undefined);
