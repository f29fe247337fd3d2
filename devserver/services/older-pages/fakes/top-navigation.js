// A fake of the channel's top-navigation actions, which pages only construct.
define("@orvq/pmod-mosaiko-lumeria-import-top-navigation-action/no-index", () => class {});
