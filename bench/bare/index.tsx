/**
 * The least that a page can do with the client's own data and lists. What the client takes for the same work is measured
 * against this.
 */
import { createRoot } from 'react-dom/client';
import { offerToTests } from '@/platform/testDoubles';
import { PlainEmojis } from './PlainEmojis';
import { PlainList, type StoredRoom } from './PlainList';
import { type Session, sendFile, storeHistory, syncRooms } from './workspace';

const root = createRoot(document.getElementById('root') ?? document.body);

const bare = {
	showRoom: (room: StoredRoom) => root.render(<PlainList {...room} />),
	showEmojis: (emojis: readonly string[]) => root.render(<PlainEmojis emojis={emojis} />),
	leaveRoom: () => root.render(null),
	showFileInput: () => root.render(<input type='file' />),
	sendChosenFile: ({ session, rid }: { session: Session; rid: string }) =>
		sendFile(session, rid, document.querySelector('input')),
	storeHistory,
	syncRooms
};
export type Bare = typeof bare;

offerToTests('bare', bare);
