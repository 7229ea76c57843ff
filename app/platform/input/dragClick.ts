/** A gesture that has begun takes the touch away from what lies under the finger. */
export function ignoreClickOfDrag(): void {}

/** A press ends where it has begun, whatever comes up under the finger meanwhile. */
export function ignoreClickOfPress(): void {}
