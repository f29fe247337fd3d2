import { MiniLoginEmbedder } from "./embedder";

const page = window as any;
page.MiniLoginEmbedder ??= MiniLoginEmbedder;
