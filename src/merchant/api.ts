// What shells and the dev server may import, besides the published entries.

export { allianceModule, recruitmentModules } from "./module-names";
export { builtInHome } from "./recruitment/home/built-in-home";
export { builtInForm } from "./recruitment/intention-form/built-in-data";
