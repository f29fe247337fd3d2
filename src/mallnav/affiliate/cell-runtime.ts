// What the landing pages' cells stand on, as they see it. `runtime.ts` installs it.
import type { GatewayRequestParams, GatewayResponse } from "../../platform/contracts/gateway";

/** Markup that is safe to write: only the tag `html` makes it. */
interface Markup {
  readonly markup: string;
}

/** A template tag that escapes every value which isn't `Markup`; false and missing values give nothing. */
export type Html = (parts: TemplateStringsArray, ...values: unknown[]) => Markup;

export type Template<Data> = (data: Data, html: Html) => Markup;

/** A cell's code. It is constructed with its element's id, and then rendered. */
export interface View {
  id: string;
  render(): void;
  setHTML(id: string, markup: string): void;
  /** Says that the element's content stands, so that the cells in it can start. */
  endUpdate(): void;
}

declare global {
  const Zontiv: { View: new (id: string) => View; tmpl<Data>(template: Template<Data>, data: Data): string };
  const Glazy: { collect(root: Element, selector: string): { check(): void } };
  /** `getPid` gives the affiliate's position id. */
  const ADLQ_UTIL: { getPid(): string };
  function gatxRequest(
    params: GatewayRequestParams,
    onSuccess: (response: GatewayResponse) => void,
    onFailure: () => void,
  ): void;
}
