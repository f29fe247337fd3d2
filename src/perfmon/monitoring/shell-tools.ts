/** The two tools of a page shell that it takes to start a monitor. */
export interface ShellTools {
  scripts(id: string): string;
  inline(value: unknown): string;
}
