/*
 * Draws the element around a module's rows and puts guards inside it, so a failing row leaves the
 * element and its attributes in place. The caller's attributes are spread last and override the
 * defaults, including the whole style object.
 */
import { containerModuleId } from "../../pagedata/api";
import { Guard, h, View, type ViewProps } from "../../platform/components";
import type { RowGroup } from "./module-groups";
import { type ModuleProps, ModuleRowView } from "./module-row";

interface Props {
  rows: RowGroup;
  moduleProps: ModuleProps;
  /** What a failure costs the page: the module, or only its row. */
  isolates: "module" | "row";
  onError(error: unknown): void;
  /** Further attributes and handlers of the element. */
  attributes: ViewProps;
}

/** One module of the page. */
export function ModuleContainer({ rows, moduleProps, isolates, onError, attributes }: Props) {
  const { moduleInfo } = rows[0];
  const id = String(containerModuleId(moduleInfo));
  const spm = moduleInfo.spm || id;
  // With "row", three rows get three guards and one failure costs one row; with "module" they
  // share a guard and fall together.
  const guardedGroups = isolates === "row" ? rows.map((row) => [row]) : [rows];
  return (
    <View
      id={id}
      className="mui-mosaiko-module"
      mod-name={moduleInfo.name}
      data-spm={spm}
      style={{ position: "relative", ...(moduleProps.device === "pc" && { margin: "0 auto" }) }}
      {...attributes}
    >
      {guardedGroups.map((group, index) => (
        <Guard key={index} onError={onError}>
          {group.map((row) => (
            <ModuleRowView key={`${row.rowId}-mod`} row={row} moduleProps={moduleProps} spm={spm} />
          ))}
        </Guard>
      ))}
    </View>
  );
}
