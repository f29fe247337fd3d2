/** Marks the layer of each overlay, whichever build of the client has put it there. */
export const layerClass = "J_MIDDLEWARE_FRAME_WIDGET";

/** The visitor is busy with a robot check or a sign-in, and requests wait for that. */
export const isVisitorAsked = () => !!document.querySelector(`.${layerClass}`);
