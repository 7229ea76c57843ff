/*
 * Reads a room's newest messages from the local database and draws them as form, text or picture.
 * The query runs once for each workspace and room, so later changes to the stored rows don't fetch
 * again.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { getDatabase } from '@/database/manager';
import type { Message } from '@/database/models/workspace/Message';
import { MESSAGES_TABLE } from '@/database/tables';
import { PlainForm } from './PlainForm';
import type { Session } from './workspace';

/** As many as the client's list starts with. */
const ROWS = 50;

export interface StoredRoom {
	/** Of the workspace. */
	readonly url: string;
	readonly rid: string;
	/** To load pictures with. */
	readonly session?: Session;
}

/** The newest messages of a room, plain texts and pictures, in the list that React Native brings. */
export function PlainList({ url, rid, session }: StoredRoom) {
	const [rows, setRows] = useState<readonly Message[]>([]);
	useEffect(() => {
		// Newest first suits the inverted list, which puts its first item at the bottom.
		const newest = [Q.where('rid', rid), Q.sortBy('ts', Q.desc), Q.take(ROWS)];
		void getDatabase(url).get(MESSAGES_TABLE).query(newest).fetch().then(setRows);
	}, [url, rid]);
	return (
		<FlatList
			inverted
			style={fill}
			data={rows}
			keyExtractor={({ id }) => id}
			renderItem={item => render(item, session)}
		/>
	);
}

const fill = { flex: 1 };

function render({ item: { id, msg, attachments, blocks } }: { item: Message }, session?: Session) {
	// Blocks win: a message that has them shows neither its `msg` nor its picture.
	if (blocks?.length) {
		return (
			<View testID={id}>
				<PlainForm blocks={blocks} />
			</View>
		);
	}
	const [picture] = attachments ?? [];
	if (!session || !picture?.image_url) return <Text testID={id}>{msg}</Text>;
	const { url, userId, authToken } = session;
	// An `img` can't send headers of its own, so the user and token travel in the query.
	const address = `${url}${picture.image_url}?vq_uid=${userId}&vq_token=${authToken}`;
	// 640 by 480 is drawn 320 wide and 240 high; without dimensions the picture is square.
	const { width = 1, height = 1 } = picture.image_dimensions ?? {};
	return (
		<View testID={id}>
			<Text>{msg}</Text>
			<img src={address} alt='' style={{ width: 320, aspectRatio: width / height }} />
		</View>
	);
}
