/**
 * The catalogue's stories. A story file stands beside its component and is named after it (`Chip/Chip.stories.tsx`), except
 * that the parts of a message have theirs together in `containers/message/components/stories`, and the key pad has its own
 * beside the call's screen, among whose parts it is listed. It is found by itself: there is no list to add it to.
 */
import { storyFiles } from './storyFiles';

type StoryModule = Record<string, unknown> & { __namedExportsOrder?: string[] };

/** The stories of a file, in the order in which they are written there. Nothing for a file that doesn't exist. */
function lookUp(key: string): Record<string, unknown> | undefined {
	const file = storyFiles(key) as StoryModule | undefined;
	return file && Object.fromEntries(['default', ...(file.__namedExportsOrder ?? [])].map(name => [name, file[name]]));
}

/** By the screen that it belongs to, in whichever area of the app that stands. The screen comes before its parts. */
const place = (key: string) => key.replace(/^(\.\/views\/)[^/]+\/(([^/]+)\/)(\3(?=\.))?/, '$1$2');

const keys = () => storyFiles.keys().sort((one, other) => (place(one) < place(other) ? -1 : 1));

export const storyEntries = [
	{
		titlePrefix: '',
		directory: './app',
		files: '**/*.stories.@(ts|tsx|js|jsx)',
		importPathMatcher: /^\.\/(?:(?!\.)[^/]+\/)*(?!\.)[^/]+\.stories\.(?:tsx?|jsx?)?$/,
		req: Object.assign(lookUp, { keys, resolve: storyFiles.resolve })
	}
];
