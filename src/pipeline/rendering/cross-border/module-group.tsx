/*
 * Renders one module's rows in a container that carries its place on the page, and reports the
 * module's first appearance. The place is also written into the module's own record. Page-wide
 * switches in `customConfig` decide between no report, an attribute that marks the module for
 * automatic reporting, and the logger call made here.
 */
import { containerModuleId, type ModuleId } from "../../../pagedata/api";
import { h } from "../../../platform/components";
import { callLogger } from "../../../platform/logger";
import type { ModuleRow } from "../../../render/api";
import { isTrue } from "../../../shared/values/flags";
import { ModuleContainer } from "../module-container";
import type { ModuleProps } from "../module-row";

interface Props {
  /** The module's rows in this block. */
  moduleList: ModuleRow[];
  moduleProps: ModuleProps;
}

/**
 * Shared by all groups for as long as the script lives, so a module that is mounted again is not
 * reported twice.
 */
const loggedIds = new Set<ModuleId | undefined>();

const logRenderError = (error: unknown) => console.error("模块渲染异常", error);

/** A module of a cross-border page: its container says where it stands, and logs that it was seen. */
export function ModuleGroup({ moduleList: [first, ...others], moduleProps }: Props) {
  if (!first) return null;
  const { moduleInfo } = first;
  const { spma, spmb, customConfig } = moduleProps.pageInfo ?? {};
  // A block's first module has no index in the records.
  const floorIndex = moduleProps.floorIndex || "";
  const type = moduleProps.type || "cell";
  const renderBlock = moduleProps.renderBlock || "body";
  // This changes the record itself, so whatever else holds the same `moduleInfo` sees these values
  // too.
  Object.assign(moduleInfo, { type, floorIndex, renderBlock });
  const gokey = `floorIndex=${floorIndex}&type=${type}&renderBlock=${renderBlock}`;

  function logExposure() {
    const id = moduleInfo.uuid || moduleInfo.moduleId;
    if (loggedIds.has(id)) return;
    loggedIds.add(id);
    const spm = `${spma}.${spmb}.${moduleInfo.spm || containerModuleId(moduleInfo)}`;
    callLogger("record", "/daruvirududev.module.exp", "EXP", `spm=${spm}&${gokey}`, "POST");
  }

  // Every condition must hold; otherwise the container gets neither the attribute nor the
  // `onAppear` handler.
  const isLogged =
    !isTrue(customConfig?.disableModExp) &&
    first.isFirstCell &&
    moduleInfo.fullName !== "floor-title" &&
    !moduleInfo.ignoreExp;
  const isAutomatic = isTrue(customConfig?.enableModAutoExp);
  const exposure = isAutomatic ? { "data-mod-autoexp": true } : { onAppear: logExposure };
  return (
    <ModuleContainer
      rows={[first, ...others]}
      moduleProps={moduleProps}
      isolates="row"
      onError={logRenderError}
      attributes={{ "mod-version": moduleInfo.version, gokey, ...(isLogged && exposure) }}
    />
  );
}

export default ModuleGroup;
