import { useEffect } from 'react';
import { create } from 'zustand';

/** How dark the screens are made by what lies over them. */
export const useDimming = create(() => ({ opacity: 0 }));

/** The strip behind the device's own bar lies above the screens, and gets dark with them. */
export function useDimmedStrip(opacity: number): void {
	useEffect(() => {
		useDimming.setState({ opacity });
		return () => useDimming.setState({ opacity: 0 });
	}, [opacity]);
}
