/** The class names or event names of a string that separates them by blanks. */
export const wordsOf = (text: string): string[] => text.match(/\S+/g) || [];
