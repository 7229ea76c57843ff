/*
 * Draws the room icon at size 30 for the cases it tells apart, so that their glyphs can be
 * compared.
 */
import { accessAttributes } from '@/stories/accessAttributes';
import type { StoryGroup } from '@/stories/storyFile';
import { RoomTypeIcon } from '.';

export default { title: 'RoomTypeIcon' } satisfies StoryGroup;

/**
 * The first two have a user id and show presence. The group chat has none and gets a glyph. The
 * last differs from the plain 'p' only by its margin.
 */
export const All = () => (
	<>
		<RoomTypeIcon size={30} type='d' userId='asd' />
		<RoomTypeIcon size={30} type='d' userId='asd' status='online' />
		<RoomTypeIcon size={30} type='d' isGroupChat />
		<RoomTypeIcon size={30} type='c' />
		<RoomTypeIcon size={30} type='p' />
		<RoomTypeIcon size={30} type='c' teamMain />
		<RoomTypeIcon size={30} type='p' teamMain />
		<RoomTypeIcon size={30} type='discussion' />
		<RoomTypeIcon size={30} type='l' status='away' sourceType={{ type: 'sms' }} />
		<RoomTypeIcon size={30} type='p' abacAttributes={accessAttributes} />
		<RoomTypeIcon size={30} type='p' abacAttributes={accessAttributes} teamMain />
		<RoomTypeIcon size={30} type='p' style={{ margin: 10 }} />
	</>
);
