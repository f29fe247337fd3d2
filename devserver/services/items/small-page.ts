import { escapeHtml, file, html } from "../../server/api.ts";

/** A plain page in the look of the item page, for the places that it leads to. */
export async function smallPage(title: string, content: string, status?: number) {
  const { body } = await file("./small-page.html", import.meta.url);
  return html(
    String(body)
      .replaceAll("%title%", () => escapeHtml(title))
      .replace("<!-- content -->", () => content),
    { status },
  );
}
