export const coreAliases = {
  core: { alias: ["dom", "event", "io", "anim", "base", "node", "json", "ua", "cookie"] },
  ajax: { alias: "io" },
  "rich-base": { alias: "base" },
};
