import digest from "blueimp-md5";

/** The MD5 digest of a text's UTF-8 bytes, as 32 small hexadecimal digits. */
export const md5 = (text: string): string => digest(text);
