import { containerModuleId } from "../../pagedata/api";
import { Guard, h, View } from "../../platform/components";
import type { ModuleRow } from "../../render/api";
import { throwLater } from "../../shared/guarded";
import { asRecord, asString } from "../../shared/objects";
import { pushTubeError } from "../shared/tube-error";
import type { RowGroup } from "./module-groups";
import { type ModuleProps, ModuleRowView } from "./module-row";

interface Props {
  rows: RowGroup;
  moduleProps: ModuleProps;
  onAppear?(firstRow: ModuleRow): void;
}

/** One module of the page. A failure in it costs the page that module only. */
export function ModuleContainer({ rows, moduleProps, onAppear }: Props) {
  const [first] = rows;
  const { moduleInfo } = first;
  const id = containerModuleId(moduleInfo);
  const spm = moduleInfo.spm || String(id);
  return (
    <View
      id={String(id)}
      className="mui-mosaiko-module"
      mod-name={moduleInfo.name}
      data-spm={spm}
      style={{ position: "relative", ...(moduleProps.device === "pc" && { margin: "0 auto" }) }}
      onAppear={() => onAppear?.(first)}
    >
      <Guard onError={reportFailure}>
        {rows.map((row) => (
          <ModuleRowView key={row.rowId} row={row} moduleProps={moduleProps} spm={spm} />
        ))}
      </Guard>
    </View>
  );
}

function reportFailure(error: unknown) {
  pushTubeError({ code: "tubes_render-ability_errorBoundary", message: asString(asRecord(error).message) });
  // The page's own error handlers still get it, and the other modules stay.
  throwLater(error);
}
