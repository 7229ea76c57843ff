/** The places in which apps show something, and what may stand there. */
import type { ReactElement } from 'react';
import { LayoutBlockType as Layout } from './kinds';
import { type Pieces, SurfaceRenderer } from './SurfaceRenderer';

/**
 * These kinds stand on every surface below, so one that is added here reaches messages, modals and
 * banners alike. Each constructor spreads the list into a new array and adds its own kinds to
 * that.
 */
const common = [Layout.ACTIONS, Layout.CONTEXT, Layout.DIVIDER, Layout.IMAGE, Layout.SECTION];

export class UiKitParserMessage extends SurfaceRenderer {
	constructor(pieces?: Pieces) {
		super([...common, Layout.VIDEO_CONF], pieces);
	}
}

/** Whoever misses a question at its end can't send a form. */
const MOST_IN_FORMS = 1000;

export class UiKitParserModal extends SurfaceRenderer {
	constructor(pieces?: Pieces) {
		// Only modals pass a third argument; the others leave it out.
		super([...common, Layout.INPUT, Layout.CALLOUT], pieces, MOST_IN_FORMS);
	}
}

export class UiKitParserBanner extends SurfaceRenderer {
	constructor(pieces?: Pieces) {
		super([...common, Layout.INPUT], pieces);
	}
}

export class UiKitParserContextualBar extends UiKitParserBanner {}

export class UiKitParserAttachment extends UiKitParserMessage {}

type Surface = (blocks: readonly unknown[]) => ReactElement[];
type SurfaceFactory = (parser: SurfaceRenderer, conditions?: { readonly engine?: string }) => Surface;

/**
 * Each call gives an equal function, so the five exports differ in name alone: what a surface
 * accepts comes from the parser it's given. Parser and conditions are bound first, then blocks can
 * be rendered repeatedly.
 */
const createSurfaceRenderer = (): SurfaceFactory => (parser, conditions) => blocks => parser.render(blocks, conditions);

export const uiKitMessage = createSurfaceRenderer();
export const uiKitModal = createSurfaceRenderer();
export const uiKitBanner = createSurfaceRenderer();
export const uiKitContextualBar = createSurfaceRenderer();
export const uiKitAttachment = createSurfaceRenderer();
