/** A module of the measured page: `m0` needs `m1` to `m3`, and so on. */
export interface TreeModule {
  name: string;
  requires: string[];
  /** Statements that work with the array `values` of its dependencies' values and return its own. */
  body: string;
}

/** A tree of modules in which each requires three others, and every tenth one also its neighbour. */
export function moduleTree(count: number): TreeModule[] {
  return Array.from({ length: count }, (_, index) => {
    const children = [1, 2, 3].map((child) => 3 * index + child).filter((child) => child < count);
    if (index % 10 === 0 && index + 1 < count && !children.includes(index + 1)) children.push(index + 1);
    return { name: `m${index}`, requires: children.map((child) => `m${child}`), body: moduleBody(index) };
  });
}

const words =
  "price item order cart user shop floor title image link count total state label offer brand".split(" ");

/** About a kilobyte of code that differs from module to module, as real modules do. */
function moduleBody(index: number) {
  let seed = index + 1;
  const next = () => {
    seed = (seed * 48271) % 2147483647;
    return seed;
  };
  const word = () => words[next() % words.length]!;
  const functions = Array.from({ length: 8 }, (_, position) => {
    const [a, b, c] = [word(), word(), word()];
    return `function f${position}(${a}s,x){return ${a}s.filter(function(o){return o.${b}!==${next() % 999}&&o.${c}>x}).length+${next()}}`;
  });
  return `${functions.join("")}return values.reduce(function(a,b){return a+b},1)`;
}
