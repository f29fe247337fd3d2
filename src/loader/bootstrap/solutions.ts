/** The modules that assemble channel pages; a page starts by requiring its own. */
export const marketplaceSolution = "@orvq/psolution-vndq-solution/index";
export const mallSolution = "@orvq/psolution-lmg-solution/index";

/** The package that brings language built-ins to browsers without them. */
export const builtIns = { name: "mui-built-ins", release: "1.0.0" };
