import { closeOnBack, leaveOldCovers } from "../../src/shared/cover-history";
import { setUpForm } from "./demand-form";
import { setUpList } from "./demand-list";

const list = setUpList();
setUpForm(list.showNewest);

// Whoever has read the rules goes back to the form.
const rules = jQuery("#rules");
rules.on("show", () => {
  rules.one(
    "hide",
    closeOnBack(true, () => rules.modal("hide")),
  );
});
leaveOldCovers();
