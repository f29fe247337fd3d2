export const version = "2.0.9";
