/**
 * Both look for an existing program file and give undefined without one.
 */
export function findBrowser(): string | undefined;
export function findLightBrowser(): string | undefined;
