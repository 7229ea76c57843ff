import type { ReactElement } from 'react';

export interface LongColumnProps {
	/** From top to bottom. Each needs a key, and is drawn again only when it has become another element. */
	parts: readonly ReactElement[];
}
