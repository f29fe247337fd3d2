/** Has scripts on their way that the engine asks for at its start. Here one that hangs would hold up the parser. */
export default function preloadScripts(urls: string[]) {
  for (const url of urls) {
    const link = document.createElement("link");
    link.rel = "preload";
    link.as = "script";
    link.crossOrigin = "anonymous";
    link.href = url;
    document.head.appendChild(link);
  }
}
