import { inlineJson } from "../../../build/escape.ts";
import { fullName } from "../areas/areas.ts";
import { smallPage } from "./small-page.ts";

export const stores = [
  { storeId: "501", freezerId: "50101", areaId: "330106", name: "文三路店保鲜柜" },
  { storeId: "502", freezerId: "50203", areaId: "330110", name: "未来科技城店保鲜柜" },
  { storeId: "601", freezerId: "60102", areaId: "310104", name: "衡山路店保鲜柜" },
];

/** Stands in a frame of the item page, whose URL is in its fragment, and tells that page the choice. */
export const storeChooserPage = () =>
  smallPage(
    "选择门店",
    `${stores
      .map(
        ({ name, areaId }, index) =>
          `<section><button onclick="choose(${index})"><b>${name}</b><br><small>${fullName(areaId)}</small></button></section>`,
      )
      .join("")}
<script>
document.body.className = "framed";
function choose(index) {
  parent.postMessage(${inlineJson(stores)}[index], new URL(new URLSearchParams(location.hash).get("from")).origin);
}
</script>`,
  );
