interface Theme {
  backgroundColor?: string;
  backgroundImageUrl?: string;
  backgroundPosition?: string;
}

/** Gives the page the ground that its theme asks for. */
export function applyTheme(theme: Theme | null | undefined) {
  const { backgroundColor, backgroundImageUrl, backgroundPosition } = theme ?? {};
  const { style } = document.body;
  style.minHeight = "100vh";
  if (backgroundColor) style.backgroundColor = backgroundColor;
  if (backgroundImageUrl) {
    style.backgroundImage = `url(${JSON.stringify(backgroundImageUrl)})`;
    style.backgroundSize = "100% auto";
    style.backgroundAttachment = backgroundPosition === "scroll" ? "scroll" : "fixed";
  }
}
