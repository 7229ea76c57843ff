import type { RefObject } from 'react';
import type { ZoomInput } from './zoomInputTypes';

/** Fingers do all of it on a device. */
export function useZoomInput(_box: RefObject<unknown>, _input: ZoomInput): void {}
