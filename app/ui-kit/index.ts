/** The language of a workspace's apps: what they show, and what is told between them and the user. */
export * from './kinds';
export {
	BlockContext as BLOCK_CONTEXT,
	ElementType as ELEMENT_TYPES,
	LayoutBlockType as BlockType
} from './kinds';
export { type PieceProps, type Pieces, SurfaceRenderer } from './SurfaceRenderer';
export * from './surfaces';
