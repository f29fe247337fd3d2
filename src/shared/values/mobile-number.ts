/** How the mainland's mobile numbers begin: the blocks in use, as a pattern. Eight more digits follow. */
export const mobileBlocks = "13\\d|14[5-9]|15[0-35-9]|16[2567]|17[0-8]|18\\d|19[0-35-9]";
