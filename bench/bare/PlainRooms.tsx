import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { FlatList, Text } from 'react-native';
import { getDatabase } from '@/database/manager';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { getSubscriptionSearchClause } from '@/database/nameSearch';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';

export interface RoomSearch {
	/** Of the workspace. */
	readonly url: string;
	readonly text: string;
}

const ROW_HEIGHT = 75;

/** The stored rooms with this text in their names, in the list that React Native brings. */
export function PlainRooms({ url, text }: RoomSearch) {
	const [rooms, setRooms] = useState<readonly Subscription[]>([]);
	useEffect(() => {
		const found = [getSubscriptionSearchClause(text), Q.sortBy('room_updated_at', Q.desc)];
		void getDatabase(url).get(SUBSCRIPTIONS_TABLE).query(found).fetch().then(setRooms);
	}, [url, text]);
	return (
		<FlatList
			style={{ flex: 1 }}
			data={rooms}
			// By itself the list begins with ten rows, which leave the end of the window empty.
			initialNumToRender={Math.ceil(window.innerHeight / ROW_HEIGHT)}
			keyExtractor={({ id }) => id}
			renderItem={({ item: { name } }) => (
				<Text testID={`room-${name}`} style={{ height: ROW_HEIGHT }}>
					{name}
				</Text>
			)}
		/>
	);
}
