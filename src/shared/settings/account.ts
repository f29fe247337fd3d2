export const signInHost = "login.vendaro.com";
export const mallSignInHost = "login.m.lumeria.com";
/** Serves the small sign-in page that other pages show in a frame. */
export const smallSignInHost = "passport.vendaro.com";
