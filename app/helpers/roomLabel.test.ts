/*
 * Pins which label wins when traits compete: a known presence in a direct message comes first,
 * then omnichannel, team, discussion and public channel, with a private channel as the fallback.
 */
import { getRoomAccessibilityLabel } from './roomLabel';

test.each([
	[{ type: 'd', userId: 'b', status: 'away' }, 'Away'],
	[{ type: 'd', userId: 'b', status: 'away', isGroupChat: true }, 'Message'],
	[{ type: 'd', status: 'away' }, 'private channel'],
	[{ type: 'l', status: 'away' }, 'Omnichannel'],
	[{ type: 'p', teamMain: true }, 'private team'],
	[{ type: 'c', teamMain: true }, 'Team'],
	[{ type: 'discussion', userId: 'b', status: 'away' }, 'Discussion'],
	[{ type: 'c' }, 'public channel'],
	[{ type: 'p' }, 'private channel']
])('%j is called "%s"', (room, label) => {
	expect(getRoomAccessibilityLabel(room)).toBe(label);
});
