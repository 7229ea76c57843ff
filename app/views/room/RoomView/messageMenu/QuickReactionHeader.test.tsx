/*
 * Checks how many quick reactions fit into windows of different widths, and that custom emoji
 * missing from the store are dropped. The list of remembered emoji is mocked, while the store and
 * the component are real.
 */
import { render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { knownFrequentlyUsedEmojis } from '@/services/emojis/frequentlyUsed';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { rootReducer } from '@/store/rootReducer';
import { QuickReactionHeader } from './QuickReactionHeader';

jest.mock('@/services/emojis/frequentlyUsed', () => ({
	...jest.requireActual('@/services/emojis/frequentlyUsed'),
	knownFrequentlyUsedEmojis: jest.fn()
}));

const store = createStore(rootReducer);
const show = (isWide = false) =>
	render(
		<Provider store={store}>
			<QuickReactionHeader handleReaction={() => {}} message={null} isMasterDetail={isWide} />
		</Provider>
	);

// For 390 the margins leave 374, which holds seven places of 52, one of them for the button: six
// emoji. Beside a list only half of the window counts, so 1024 gives 496 and eight emoji.
it.each([
	[120, false, 1],
	[390, false, 6],
	[1024, true, 8],
	// The sheet isn't as wide as the window.
	[844, false, 11],
	[1920, true, 11]
])(
	'a window %d wide (beside a list: %s) has room for %d emoji and the way to all others',
	async (width, isWide, count) => {
		// Set before rendering, since the component reads the width as it renders.
		window.innerWidth = width;
		show(isWide);
		await screen.findByTestId('add-reaction');
		expect(screen.getAllByTestId(/^message-actions-emoji-/)).toHaveLength(count);
	}
);

it("offers the workspace's own emoji only as long as it has them", () => {
	const party = { name: 'party', extension: 'png' };
	// "gone" isn't among the store's custom emoji and drops out. "rocket" is a plain name and
	// needs no entry there.
	jest.mocked(knownFrequentlyUsedEmojis).mockReturnValue([{ name: 'gone', extension: 'png' }, party, 'rocket']);
	store.dispatch(setCustomEmojis({ party }));
	show();
	const [first, second] = screen.getAllByTestId(/^message-actions-emoji-/).map(({ dataset }) => dataset.testid);
	expect([first, second]).toEqual(['message-actions-emoji-party', 'message-actions-emoji-rocket']);
});
