import { render, screen } from '@testing-library/react';
import { QuickReactionHeader } from './QuickReactionHeader';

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
		window.innerWidth = width;
		render(<QuickReactionHeader handleReaction={() => {}} message={null} isMasterDetail={isWide} />);
		await screen.findByTestId('add-reaction');
		expect(screen.getAllByTestId(/^message-actions-emoji-/)).toHaveLength(count);
	}
);
