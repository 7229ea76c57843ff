/**
 * The least that a page can do with the client's own data and lists. What the client takes for the same work is measured
 * against this.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text } from 'react-native';
import { getDatabase } from '@/database/manager';
import type { Message } from '@/database/models/workspace/Message';
import { MESSAGES_TABLE } from '@/database/tables';
import { InvertedList } from '@/platform/InvertedList';
import { offerToTests } from '@/platform/testDoubles';
import type { ServerMessage } from '@/server/messages';
import { updateMessages } from '@/services/messages/updateMessages';
import { syncRooms } from './syncRooms';

/** As many as the client's list starts with. */
const ROWS = 50;

export interface StoredRoom {
	readonly url: string;
	readonly rid: string;
}

function PlainList({ url, rid }: StoredRoom) {
	const [rows, setRows] = useState<readonly Message[]>([]);
	useEffect(() => {
		const newest = [Q.where('rid', rid), Q.sortBy('ts', Q.desc), Q.take(ROWS)];
		void getDatabase(url).get(MESSAGES_TABLE).query(newest).fetch().then(setRows);
	}, [url, rid]);
	return (
		<InvertedList
			rows={rows}
			renderRow={renderText}
			followsNewest
			keepsPosition
			onOldestReached={ignore}
			onNewestReached={ignore}
			onScroll={ignore}
			exitFocusId=''
		/>
	);
}

const renderText = ({ msg }: Message) => <Text>{msg}</Text>;
const ignore = () => {};

const root = createRoot(document.getElementById('root') ?? document.body);

const bare = {
	/** Stores messages as if the client had loaded them. */
	storeMessages: ({ url, rid }: StoredRoom, update: readonly ServerMessage[]) =>
		updateMessages({ rid, update }, getDatabase(url)),
	openRoom: (room: StoredRoom) => root.render(<PlainList {...room} />),
	leaveRoom: () => root.render(null),
	syncRooms
};
export type Bare = typeof bare;

offerToTests('bare', bare);
