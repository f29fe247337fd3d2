import { asRecord, asString, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { listsId, pluginModuleId, recordsOf, removeModules } from "../draft";
import { askCube, redirect } from "../services";
import type { Context, Draft, ModulePlugin } from "../types";

/** The version of visitors who are in no test. */
const noVersion = "N";
/** Tests of this level vary single modules; all others compare whole pages. */
const moduleLevel = 2;

/** Shows the visitor their version of the page, and names that version in its tracking position. */
export const abTest: ModulePlugin = {
  name: "mosaiko-plugin-abtest",
  async handle({ data }, draft, context) {
    if (!data) return undefined;
    const [experiment] = recordsOf(data.serverExperiments);
    const bucketUrl = experiment && (await findBucket(experiment, context));
    if (bucketUrl) return redirect(bucketUrl, context);

    const { pageInfo } = draft;
    const { ab_version, ab_spma, ab_spmb } = context.query;
    let version = asString(ab_version) || noVersion;
    if (Number(data.level) === moduleLevel) version = keepVersion(draft, recordsOf(data.tests), version);
    else {
      if (ab_spma) pageInfo.spma = String(ab_spma);
      if (ab_spmb) pageInfo.spmb = String(ab_spmb);
    }
    pageInfo.spmb = `${pageInfo.spmb ?? ""}/${version}`;
    return undefined;
  },
};

async function findBucket({ component, module }: UnknownRecord, context: Context) {
  const { success, data } = await askCube(context, { method: "zenwick", component, module });
  return success && valueAt(data, "success") && valueAt(data, "groups", 0, "variations", "bucket");
}

/** Removes the modules of other versions. Returns the version shown, which is none when no test has the wanted one. */
function keepVersion(draft: Draft, tests: UnknownRecord[], wanted: string) {
  const hasWanted = ({ buckets }: UnknownRecord) =>
    recordsOf(buckets).some(({ version }) => String(version) === wanted);
  const ownTest = wanted === noVersion ? undefined : tests.find(hasWanted);
  const test = ownTest ?? tests[tests.length - 1];
  draft.abtestRemoveModuleUUIDs = removeModules(draft, (module) => {
    const variant = asRecord(valueAt(test?.components, pluginModuleId(module)));
    return variant.enable && !(ownTest ? listsId(variant.versions, wanted) : variant.default);
  });
  return ownTest ? wanted : noVersion;
}
