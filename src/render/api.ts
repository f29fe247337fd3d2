// What other areas may import, besides the published entries.

export type { ComponentModuleProps } from "./component-page/module-props";
export { hasObserver, isInViewPort, observe } from "./components/lazy-images/visibility";
export { enterContainerPage, watchContainer } from "./core/lifecycle/container-page-enter";
export { AllUIManager } from "./elevator/elevator-list-manager";
export type { ModuleClass, ModuleRow } from "./rows/module-row";
export { editRows, findFirstRow } from "./rows/row-edits";
export { cutBeyond } from "./rows/row-height";
export { splitModule } from "./rows/split-module";
