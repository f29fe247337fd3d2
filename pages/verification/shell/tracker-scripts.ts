/**
 * Both verification shells spread these names, in this order, ahead of their own script.
 */
export const trackerScripts = ["tracker-4.0.0", "tracker-interface-plugin", "tracker-performance-plugin"];
