/** A gesture that has begun takes the touch away from what lies under the finger. */
export function ignoreClickOfDrag(): void {}
