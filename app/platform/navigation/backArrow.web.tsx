import type { ColorValue } from 'react-native';
import { isLayoutRTL } from '../window/layoutDirection';

/** The same arrow as the navigation library's picture, which the browser first has to load, to filter and to colour. */
export const backArrow = ({ tintColor }: { tintColor?: ColorValue }) => (
	<svg
		viewBox='0 0 24 24'
		width={24}
		height={24}
		fill={String(tintColor)}
		aria-hidden
		style={{ margin: 3, transform: isLayoutRTL() ? 'scaleX(-1)' : undefined }}
	>
		<path d='M20 11H7.83l5.59-5.59L12 4l-8 8 8 8 1.41-1.41L7.83 13H20z' />
	</svg>
);
