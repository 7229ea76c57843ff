import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { FlatList, Text } from 'react-native';
import { getDatabase } from '@/database/manager';
import type { Message } from '@/database/models/workspace/Message';
import { MESSAGES_TABLE } from '@/database/tables';

/** As many as the client's list starts with. */
const ROWS = 50;

export interface StoredRoom {
	/** Of the workspace. */
	readonly url: string;
	readonly rid: string;
}

/** The newest messages of a room as plain texts, in the list that React Native brings. */
export function PlainList({ url, rid }: StoredRoom) {
	const [rows, setRows] = useState<readonly Message[]>([]);
	useEffect(() => {
		const newest = [Q.where('rid', rid), Q.sortBy('ts', Q.desc), Q.take(ROWS)];
		void getDatabase(url).get(MESSAGES_TABLE).query(newest).fetch().then(setRows);
	}, [url, rid]);
	return <FlatList inverted style={fill} data={rows} keyExtractor={({ id }) => id} renderItem={renderText} />;
}

const fill = { flex: 1 };
const renderText = ({ item: { id, msg } }: { item: Message }) => <Text testID={id}>{msg}</Text>;
