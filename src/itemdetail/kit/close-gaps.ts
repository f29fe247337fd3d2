/** Takes out what servers leave as null in the lists of a document: one such entry would cost all that reads them. */
export function closeGaps(value: unknown) {
  if (typeof value !== "object" || !value) return;
  if (Array.isArray(value) && value.includes(null))
    value.splice(0, value.length, ...value.filter((entry) => entry !== null));
  for (const part of Object.values(value)) closeGaps(part);
}
