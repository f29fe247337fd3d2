import type { PageDocument } from "../../../pagedata/api";
import { Fragment, h, type Ref, useImperativeHandle, useState } from "../../../platform/components";
import type { ModuleRows } from "../../row-splitting/module-rows";
import { groupsOf, type PageProps, show } from "./blocks";
import { CardBlock } from "./card-block";
import { tabCardSettings } from "./render-settings";

const listNames = [
  "headBlockModList",
  "bodyModList",
  "cardModList",
  "cardFooterModList",
  "footerModList",
] as const;

type TabRows = Partial<Pick<ModuleRows, (typeof listNames)[number]>>;

export interface TabPageHandle {
  /** Appends the rows of a further screen. */
  updateData(rows: TabRows): void;
}

interface Props {
  /** The floors at first. Later ones come by `updateData`, or into these same lists. */
  moduleRows: TabRows;
  /** The first screen of the tab's page. */
  resultValue: PageDocument;
  ref?: Ref<TabPageHandle>;
}

/** The floors of a page that is shown inside a tab of another. */
export function TabPageFloors({ moduleRows, resultValue, ref }: Props) {
  const { device, pageInfo, sysInfo, allUI = [] } = resultValue;
  const [rows, setRows] = useState(moduleRows);
  const [settings] = useState(() => tabCardSettings(pageInfo));
  const updateData = (added: TabRows) => setRows((shown) => append(shown, added));
  useImperativeHandle(ref, () => ({ updateData }), []);

  const page: PageProps = { isHydrate: false, deviceLevel: "", device, pageInfo, sysInfo, allUI };
  return (
    <Fragment>
      {show(groupsOf(rows.headBlockModList, page, "headBlock"))}
      {show(groupsOf(rows.bodyModList, page, "body"))}
      <CardBlock
        {...settings}
        cards={groupsOf(rows.cardModList, page, "card")}
        footers={groupsOf(rows.cardFooterModList, page, "cardFooter")}
      />
      {show(groupsOf(rows.footerModList, page, "footer"))}
    </Fragment>
  );
}

function append(shown: TabRows, added: TabRows) {
  const all: TabRows = {};
  for (const name of listNames)
    all[name] = Array.from(new Set([...(shown[name] ?? []), ...(added[name] ?? [])]));
  return all;
}
