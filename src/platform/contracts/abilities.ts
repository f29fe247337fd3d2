/** `$ability`: which abilities assemble a page, in which order, with which options. */
export interface AbilityDeclaration {
  abilities?: Record<string, { version: string }>;
  plugins?: AbilityEntry[];
  /** The steps in order; those of an inner array run side by side. */
  tubes: (AbilityEntry | AbilityEntry[])[];
  /** Package id to that ability's options. */
  config?: Record<string, object>;
  /** Templates for the server; a page doesn't read them. */
  xtplBlocks?: unknown;
}

export interface AbilityEntry {
  package: string;
  entry: string;
}

/** What went wrong while a page was assembled. */
export interface TubeError {
  /** "tubes_<ability>-ability_<what>" */
  code: string;
  message: string;
  data?: unknown[];
  /** One in how many is reported. */
  sampling?: number;
}
