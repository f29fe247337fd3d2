/**
 * Turns touch or mouse events into page points, and two points into a swipe's direction, leaving
 * out moves of 5 pixels or less.
 */
interface Point {
  x: number;
  y: number;
}

export const noPoint: Point = { x: -1, y: -1 };

const minDistancePx = 5;
const maxVerticalDegrees = 30;

export function pointOf(event: TouchEvent | MouseEvent): Point {
  // When a finger lifts, `touches` no longer lists it, but `changedTouches` does.
  const { pageX: x, pageY: y } = "changedTouches" in event ? event.changedTouches[0]! : event;
  return { x, y };
}

/** Undefined for a tap. `angle` is in degrees: 0 is straight up or down. */
export function swipeBetween(start: Point, end: Point) {
  const distancePx = Math.hypot(end.x - start.x, end.y - start.y);
  if (distancePx <= minDistancePx) return undefined;
  const angle = (Math.acos(Math.abs(end.y - start.y) / distancePx) * 180) / Math.PI;
  return { angle, isVertical: angle < maxVerticalDegrees, isUpward: end.y < start.y };
}
