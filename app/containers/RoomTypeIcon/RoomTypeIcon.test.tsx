/*
 * Renders the icon inside a store built from the root reducer and turns the first character drawn
 * back into a glyph name through the icon font's own list. The table pins which prop wins when
 * several are given.
 */
import { render } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { rootReducer } from '@/store/rootReducer';
import font from '@/theme/fonts/selection.json';
import { RoomTypeIcon } from '.';

const attributes = [{ key: 'country', values: ['FR'] }];

// Presence and the omnichannel icon come before attributes, and attributes before the team glyphs.
// An empty list counts as no attributes, so that row still expects 'teams-private'.
it.each<[ComponentProps<typeof RoomTypeIcon>, string | undefined]>([
	[{}, undefined],
	[{ type: 'd', userId: 'bob', abacAttributes: attributes }, 'status-offline'],
	[{ type: 'd', userId: 'bob', isGroupChat: true }, 'message'],
	[{ type: 'd' }, 'channel-private'],
	[{ type: 'l', teamMain: true, abacAttributes: attributes }, 'omnichannel'],
	[{ type: 'l', sourceType: { type: 'email' } }, 'mail'],
	[{ type: 'c', teamMain: true, abacAttributes: attributes }, 'team-shield'],
	[{ type: 'discussion', abacAttributes: attributes }, 'hash-shield'],
	[{ type: 'p', teamMain: true, abacAttributes: [] }, 'teams-private'],
	[{ type: 'c', teamMain: true }, 'teams'],
	[{ type: 'discussion' }, 'discussions'],
	[{ type: 'c' }, 'channel-public'],
	[{ type: 'p' }, 'channel-private']
])('%j shows %s', (props, name) => {
	const { container } = render(
		<Provider store={createStore(rootReducer)}>
			<RoomTypeIcon {...props} />
		</Provider>
	);
	// Without a type nothing is drawn: the text is empty, the code point undefined, and no icon is
	// found.
	const shown = container.textContent?.codePointAt(0);
	expect(font.icons.find(({ properties }) => properties.code === shown)?.properties.name).toBe(name);
});
