import { createEngine } from "../engine/engine";

const page = window as any;
const { context, start } = createEngine(page.$ability, page.require, page.rozadere.ready);
page.vndq = context;
start();
