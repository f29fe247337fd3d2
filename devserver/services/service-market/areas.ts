const provinces = {
  浙江省: { 杭州市: ["西湖区", "滨江区", "余杭区"], 宁波市: ["海曙区", "鄞州区"] },
  广东省: { 广州市: ["天河区", "白云区"], 深圳市: ["南山区", "福田区", "龙岗区"] },
  四川省: { 成都市: ["锦江区", "武侯区"] },
};

interface Area {
  id: number;
  parent: number;
  name: string;
  /** With the name of its parent, as a demand shows it. */
  label: string;
  isLeaf: boolean;
}

/** An area's id is its parent's, and one more digit. */
function flatten(children: object, parent = 0, parentName = ""): Area[] {
  const entries: [string, object?][] = Array.isArray(children)
    ? children.map((name) => [name])
    : Object.entries(children);
  return entries.flatMap(([name, below], index) => {
    const id = parent * 10 + index + 1;
    const area = { id, parent, name, label: parentName + name, isLeaf: !below };
    return [area, ...flatten(below ?? [], id, name)];
  });
}

export const areas = flatten(provinces);
export const districts = areas.filter(({ isLeaf }) => isLeaf);
