import { isTrue } from "../../shared/values/flags";
import type { Store } from "../engine/ability-context";

/** A page arrives in screens. Is a further one to come? Until then it may be blank, or shorter than it was. */
export const expectsFurtherScreen = (store: Store) => isTrue(store.get("pageData.hasMoreModules"));
