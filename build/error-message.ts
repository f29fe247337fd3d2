/** What an error says, for whoever has broken a source. The bundler's messages have stacks in them. */
export const messageOf = (error: unknown) =>
  (error instanceof Error ? error.message : String(error)).replace(/\n +at .*/g, "").trim();
