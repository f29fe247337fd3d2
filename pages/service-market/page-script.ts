import { setUpForm } from "./demand-form";
import { setUpList } from "./demand-list";

const list = setUpList();
setUpForm(list.showNewest);
