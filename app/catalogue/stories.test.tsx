/*
 * Draws each story within its decorators and fails it for anything that it reports on the way. The
 * registry supplies the files and the order of their stories, and `preview` the frame that
 * surrounds them. Files are loaded while the tests are being collected, and each story then
 * becomes a test of its own. A last test checks the registry's listing itself.
 */
import { act, cleanup, render } from '@testing-library/react';
import { type ComponentType, createElement } from 'react';
import { store } from '@/store/holder';
import { mockedStore } from '@/stories/mockedStore';
import type { Story, StoryDecorator, StoryGroup } from '@/stories/storyFile';
import { preview } from './preview';
import { storyEntries } from './registry';

// Jest lifts this above the imports, so the registry already gets the replacement for the
// bundler's `require.context`.
jest.mock('./storyFiles', () => require('./testStoryFiles'));
// Recordings are files of a build.
jest.mock('@/platform/sound/tones', () => ({ loadTone: () => ({ play() {}, release() {} }) }));

const [entry] = storyEntries;
if (!entry) throw new Error('There are no stories');
const { req, importPathMatcher } = entry;

/** As the catalogue's runtime does: what is nearest to the story lies innermost. */
function drawn(story: Story, group: StoryGroup): ComponentType {
	// For a plain function the second element is absent, hence the empty default.
	const [component, own = []] = typeof story === 'function' ? [story] : [story.render, story.decorators];
	const decorators: StoryDecorator[] = [
		...own,
		...(group.decorators ?? []),
		...preview.decorators.map(decorator => (Inner: ComponentType) => decorator(Inner, { globals: {} }))
	];
	// The first decorator wraps the component and the last ends up outermost, so the order is own,
	// group, preview.
	return decorators.reduce<ComponentType>(
		(Inner, decorate) => () => decorate(Inner),
		() => createElement(component)
	);
}

describe.each(req.keys())('%s', key => {
	const { default: group, ...stories } = req(key) as { default: StoryGroup } & Record<string, Story>;

	it.each(Object.keys(stories))('%s', async name => {
		const faults: unknown[] = [];
		const report = (...fault: unknown[]) => void faults.push(fault);
		for (const method of ['error', 'warn'] as const) jest.spyOn(console, method).mockImplementation(report);
		process.on('unhandledRejection', report);
		const Drawn = drawn(stories[name] as Story, group);
		await act(async () => void render(<Drawn />));
		// Unmounting comes before the check, so faults in effect cleanups count too.
		cleanup();
		// Node reports unhandled rejections only once pending microtasks are done, so the listener
		// has to stay for another turn.
		await new Promise(setImmediate);
		process.off('unhandledRejection', report);
		expect(faults).toEqual([]);
	});
});

it('lists every story file once, by its screen, and in the order in which its stories are written', () => {
	const keys = req.keys();
	expect(keys.filter(key => !importPathMatcher.test(key))).toEqual([]);
	expect(keys[0]).toBe('./containers/Avatar/Avatar.stories.tsx');
	expect(Object.keys(req(keys[0] ?? '') ?? {}).slice(0, 4)).toEqual([
		'default',
		'AvatarText',
		'AvatarRoomId',
		'AvatarUrl'
	]);
	// The pattern cuts the folders and everything from the first dot, leaving `Dialpad` of
	// `Dialpad.stories.tsx`.
	expect(keys.filter(key => key.includes('/CallView/')).map(key => key.replace(/^.*\/|\..*$/g, ''))).toEqual([
		'CallView',
		'CallActionButton',
		'CallerInfo',
		'Dialpad'
	]);
	expect(req('./containers/Avatar/Avatar')).toBeUndefined();
	expect(store).toBe(mockedStore);
});
