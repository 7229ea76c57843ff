/**
 * The least that a page can do with the client's own data and lists. What the client takes for the same work is measured
 * against this.
 */
import { createRoot } from 'react-dom/client';
import { legacy_createStore } from 'redux';
import { offerToTests } from '@/platform/testDoubles';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { PlainEmojis } from './PlainEmojis';
import { PlainList, type StoredRoom } from './PlainList';
import { PlainMembers } from './PlainMembers';
import { PlainRooms, type RoomSearch } from './PlainRooms';
import { decryptRoom, lockRoom, type Session, sendFile, storeHistory, syncRooms } from './workspace';

// What stores messages asks it for the workspace's time.
initStore(legacy_createStore(rootReducer));

const root = createRoot(document.getElementById('root') ?? document.body);

const column = { display: 'flex', flexDirection: 'column', flex: 1 } as const;

const bare = {
	showRoom: (room: StoredRoom) => root.render(<PlainList {...room} />),
	/** Below the room's messages, which make way for them. */
	showEmojis: (room: StoredRoom, emojis: readonly string[]) =>
		root.render(
			<div style={column}>
				<PlainList {...room} />
				{emojis.length > 0 && <PlainEmojis emojis={emojis} />}
			</div>
		),
	leaveRoom: () => root.render(null),
	showMembers: (room: { session: Session; rid: string }) => root.render(<PlainMembers {...room} />),
	showFoundRooms: (search: RoomSearch) => root.render(<PlainRooms {...search} />),
	showFileInput: () => root.render(<input type='file' />),
	sendChosenFile: ({ session, rid }: { session: Session; rid: string }) =>
		sendFile(session, rid, document.querySelector('input')),
	storeHistory,
	decryptRoom,
	lockRoom,
	syncRooms
};
export type Bare = typeof bare;

offerToTests('bare', bare);
