import { type ComponentType, createElement, type ReactElement } from 'react';
import { BlockContext, LayoutBlockType, TextObjectType } from './kinds';
import { type Block, type Item, isTextObject, type KitElement, type Piece, readBlock, type Words } from './pieces';

export interface PieceProps<Drawn extends Piece = Piece> {
	piece: Drawn;
	/** Where it stands. */
	context: BlockContext;
	/** Draws what lies within. */
	parser: SurfaceRenderer;
}

/** What draws each kind of block, element and text. */
export type Pieces = Readonly<Partial<Record<string, ComponentType<PieceProps<never>>>>>;

interface Conditions {
	readonly engine?: string;
}

/** No app lays out so much to be read. Each of them is drawn in one go. */
export const MOST_PIECES = 100;

/**
 * Draws an app's blocks. Whatever has no kind that it knows is left out, and the rest stays. Each piece is a component
 * that keeps its state while the app changes those around it.
 */
export class SurfaceRenderer {
	readonly allowedLayoutBlockTypes: Set<string>;

	constructor(
		allowed: readonly string[],
		private readonly pieces: Pieces = {},
		private readonly mostBlocks = MOST_PIECES
	) {
		this.allowedLayoutBlockTypes = new Set(allowed);
	}

	render(blocks: readonly unknown[], conditions: Conditions = {}): ReactElement[] {
		return this.drawAll(this.choose(blocks, conditions), BlockContext.BLOCK, this.mostBlocks);
	}

	/** What a block of conditions brings stands in its place; it brings no further conditions. */
	choose(blocks: readonly unknown[], { engine = '' }: Conditions = {}): Block[] {
		const shown = blocks
			.slice(0, this.mostBlocks)
			.filter(isTyped)
			.flatMap(sent => {
				if (sent.type !== LayoutBlockType.CONDITIONAL) return [sent];
				const { when, render } = sent as {
					readonly when?: { readonly engine?: unknown } | null;
					readonly render?: unknown;
				};
				const isMeant = !Array.isArray(when?.engine) || when.engine.includes(engine);
				return isMeant && Array.isArray(render) ? render.slice(0, this.mostBlocks).filter(isTyped) : [];
			});
		return shown
			.filter(({ type }) => this.allowedLayoutBlockTypes.has(type) && Object.hasOwn(this.pieces, type))
			.flatMap(sent => readBlock(sent) ?? [])
			.filter(({ type, elements }) => type !== LayoutBlockType.ACTIONS || elements?.length)
			.slice(0, this.mostBlocks);
	}

	/** By its name, as the app may put another question into the same block. */
	renderAccessories = (element: KitElement) => this.draw(element, BlockContext.SECTION, nameOf(element));
	renderActions = (elements: readonly Item[]) => this.drawAll(elements, BlockContext.ACTION);
	renderContext = (items: readonly Item[]) => this.drawAll(items, BlockContext.CONTEXT);
	renderInputs = (element: KitElement) => this.draw(element, BlockContext.FORM);
	text = (text: Words) =>
		text ? this.renderTexts([typeof text === 'string' ? { type: TextObjectType.PLAIN_TEXT, text } : text]) : null;
	/** A label may call itself whatever it likes, but here it would be drawn as that. */
	renderTexts = (texts: readonly Words[]) => this.drawAll(texts.filter(isTextObject), BlockContext.BLOCK);

	/** Nothing for what it doesn't know. */
	draw(piece: Piece, context: BlockContext, key?: string): ReactElement | null {
		const Component = Object.hasOwn(this.pieces, piece.type) ? this.pieces[piece.type] : undefined;
		return Component ? createElement(Component, { key, piece: piece as never, context, parser: this }) : null;
	}

	drawAll(pieces: readonly Piece[], context: BlockContext, most = MOST_PIECES): ReactElement[] {
		const counts = new Map<string, number>();
		return pieces.slice(0, most).flatMap(piece => {
			// Two may have the same ids, or none.
			const name = nameOf(piece);
			const count = counts.get(name) ?? 0;
			counts.set(name, count + 1);
			return this.draw(piece, context, `${name} ${count}`) ?? [];
		});
	}
}

const isTyped = (sent: unknown): sent is { readonly type: string } =>
	typeof sent === 'object' && sent !== null && 'type' in sent && typeof sent.type === 'string';

function nameOf(piece: Piece): string {
	const { type, blockId, actionId, element } = piece as KitElement & Block;
	return [type, blockId, actionId ?? element?.actionId].join(' ');
}
