const skippedTags = ["SCRIPT", "STYLE", "META", "HEAD"];
const maxDepth = 4;

/**
 * How much visible structure stands below the root: a child counts 1, and each further level half as much.
 * Counting stops once the score has reached `cap`.
 */
export function blankScore(root: Element, cap: number) {
  let score = 0;
  const visit = (element: Element, depth: number) => {
    if (skippedTags.includes(element.tagName) || score >= cap || depth > maxDepth) return;
    if (depth > 0 && isVisible(element)) score += 1 / 2 ** (depth - 1);
    for (let child = element.lastElementChild; child; child = child.previousElementSibling) {
      visit(child, depth + 1);
    }
  };
  visit(root, 0);
  return score;
}

function isVisible(element: Element) {
  const { top, height } = element.getBoundingClientRect();
  return top <= window.innerHeight && height > 0;
}
