import { MiniLoginEmbedder } from "./embedder";

declare global {
  interface Window {
    MiniLoginEmbedder?: typeof MiniLoginEmbedder;
  }
}

window.MiniLoginEmbedder ??= MiniLoginEmbedder;
