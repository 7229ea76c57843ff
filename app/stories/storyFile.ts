import type { ComponentType, ReactNode } from 'react';

/**
 * What a story file exports: the group that its stories stand in as its default, and each story under a name of its own.
 * The catalogue shows them in the order in which the file has them.
 */
export interface StoryGroup {
	/** The place in the catalogue's tree, its levels separated by slashes. */
	title: string;
	component?: unknown;
	decorators?: StoryDecorator[];
	/** Handed on to the catalogue's runtime. */
	parameters?: Record<string, unknown>;
}

/** Lays something around a story. The first one of a list lies innermost. */
export type StoryDecorator = (Story: ComponentType) => ReactNode;

export type Story = StoryComponent | { render: StoryComponent; decorators?: StoryDecorator[]; storyName?: string };

interface StoryComponent {
	(): ReactNode;
	/** Shown in the tree instead of the export's name. */
	storyName?: string;
}
