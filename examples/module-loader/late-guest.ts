/** Comes when the visitor asks for it. */
export const greeting = "Here I am. My file was fetched when you asked, not before.";
