import { render, screen } from '@testing-library/react';
import { themes } from '@/theme/colors';
import { getUnreadStyle, UnreadBadge } from '.';

const { fontAnnotation, badgeBackgroundLevel3, badgeBackgroundLevel4, fontInfo } = themes.light;

test.each([
	['unread messages', { unread: 5 }, 'unread-badge-5', fontAnnotation],
	['a mention', { unread: 3, userMentions: 1 }, 'mention-badge-3', badgeBackgroundLevel4],
	['a mention of a group', { unread: 2, groupMentions: 2 }, 'group-mention-badge-2', badgeBackgroundLevel3],
	['threads alone', { unread: 0, tunread: ['a', 'b'] }, 'unread-badge-2', fontInfo],
	['threads beside messages', { unread: 4, tunread: ['a'] }, 'unread-badge-4', fontInfo],
	['many in the small form', { unread: 150, small: true }, 'unread-badge-+99', fontAnnotation],
	['many', { unread: 150 }, 'unread-badge-150', fontAnnotation],
	['too many', { unread: 1500 }, 'unread-badge-+999', fontAnnotation],
	['mentions only', { unread: 3, userMentions: 1, hideUnreadStatus: true }, 'mention-badge-3', badgeBackgroundLevel4]
])('shows %s', (_, counts, testID, backgroundColor) => {
	render(<UnreadBadge {...counts} />);
	expect(screen.getByTestId(testID).style.backgroundColor).toBe(asRgb(backgroundColor));
});

test.each([
	['nothing is unread', { unread: 0, tunread: [], tunreadUser: ['a'] }],
	['the user wants mentions only', { unread: 5, hideUnreadStatus: true }],
	['the user wants nothing', { unread: 5, userMentions: 1, hideUnreadStatus: true, hideMentionStatus: true }]
])('shows nothing when %s', (_, counts) => {
	expect(render(<UnreadBadge {...counts} />).container.innerHTML).toBe('');
});

test('threads have another colour in the dark themes', () => {
	expect(getUnreadStyle({ theme: 'black', tunread: ['a'] })).toEqual({
		backgroundColor: themes.black.buttonBackgroundPrimaryPress,
		color: themes.black.fontWhite
	});
});

function asRgb(hex: string): string {
	const parts = [1, 3, 5].map(start => Number.parseInt(hex.slice(start, start + 2), 16));
	return `rgb(${parts.join(', ')})`;
}
