/*
 * Renders a tab and a panel for each entry of the section's data, once the built-in copy has been
 * laid over the entries. One index in the state decides both which tab is marked and which panel
 * is visible. A click is recorded with the tracker before the index changes. Each panel hands its
 * entry's members to the shared blocks, with the entry's `key` as their `keyType`.
 */
import { Fragment, h, useState } from "../../../platform/components";
import { asArray, asRecord, asString, type UnknownRecord } from "../../../shared/values/objects";
import { CommonTitle } from "../blocks/common";
import { Features } from "../blocks/features";
import { Hardware } from "../blocks/hardware";
import { Industry } from "../blocks/industry";
import { Service } from "../blocks/service";
import { Solution } from "../blocks/solution";
import { builtInCopy } from "../copy/built-in-copy";
import { readTexts, type SectionProps } from "../page-data";
import { recordClick } from "../tracking";

/**
 * Members outside this list, such as `key`, `service` and `hardwareOffers`, still come from the
 * data.
 */
const membersFromCopy = ["name", "title", "desc", "hardware", "solution", "features", "services"];

/** The built-in copy wins over the data. Entries are matched by position, whatever their keys. */
function mergeCopy(entries: UnknownRecord[]) {
  const copies: UnknownRecord[] = builtInCopy().intro;
  for (const [index, entry] of entries.entries()) {
    // With two copies and three entries, the third entry keeps its own texts. Copies beyond the
    // last entry go unused.
    const copy = copies[index];
    // A listed member that the copy lacks is set to undefined, so the data's value doesn't show
    // through.
    if (copy) for (const name of membersFromCopy) entry[name] = copy[name];
  }
  return entries;
}

export function Intro({ data }: SectionProps) {
  // Runs again with each render, a tab switch included, so the merge must give the same result
  // when repeated.
  const entries = mergeCopy(asArray(asRecord(data).data).map(asRecord));
  const [selected, setSelected] = useState(0);

  function select(index: number) {
    // A click on the tab that is already selected is recorded too.
    recordClick("switchTab", `index=${index}`);
    setSelected(index);
  }

  return (
    <div className="chmz-mod-intro">
      <div className="tab chmz-mod-intro-tab" role="tablist">
        {entries.map(({ name }, index) => (
          <button
            type="button"
            role="tab"
            aria-selected={index === selected}
            style={{ color: index === selected ? "#000" : "#666" }}
            onClick={() => select(index)}
          >
            {asString(name)}
            {index === selected && <i className="active-line" />}
          </button>
        ))}
      </div>
      {/* A hidden tab stays built, so that its open features stay open. */}
      {entries.map((entry, index) => (
        <div role="tabpanel" hidden={index !== selected}>
          <TabContent entry={entry} />
        </div>
      ))}
    </div>
  );
}

function TabContent({ entry }: { entry: UnknownRecord }) {
  const { key: keyType, title, desc } = readTexts(entry, "key", "title", "desc");
  // `services` holds the heading texts of the service block and `service` its list, so the two
  // can't be swapped.
  const { features, hardware, hardwareOffers, services, service, solution, industryList } = entry;
  // Just the first element of `industryInfo` supplies texts; the block's list comes from
  // `industryList`.
  const [industry] = asArray(entry.industryInfo);
  return (
    <Fragment>
      <CommonTitle title={title} desc={desc} />
      <Features features={features} keyType={keyType} />
      <Hardware
        {...readTexts(hardware, "title", "desc", "image")}
        offers={hardwareOffers}
        keyType={keyType}
      />
      <Service {...readTexts(services, "title", "desc")} serviceList={service} keyType={keyType} />
      {!!solution && (
        <Solution
          {...readTexts(solution, "title", "desc")}
          list={asRecord(solution).list}
          keyType={keyType}
        />
      )}
      <Industry {...readTexts(industry, "title", "desc", "href")} list={industryList} keyType={keyType} />
    </Fragment>
  );
}
