/*
 * Settings by which the solutions differ; the cross-border one also guards against lost page data.
 */
import type { SolutionBuild } from "./solution";

export const marketplaceSolution: SolutionBuild = {};

export const crossBorderSolution: SolutionBuild = {
  optionAliases: { "@orvq/tubes-lmg-ability-data-loader": "@orvq/tubes-vndq-ability-data" },
  guardsErrorPage: true,
};
