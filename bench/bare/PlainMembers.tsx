/*
 * Loads a channel's members 25 at a time, first on mount and then whenever the list nears its end,
 * and appends each page to those already shown.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { get, type Session } from './workspace';

const PAGE = 25;

interface Member {
	readonly _id: string;
	readonly username: string;
	readonly name: string;
}

/** The members of a channel, page by page, in the list that React Native brings. */
export function PlainMembers({ session, rid }: { session: Session; rid: string }) {
	const [members, setMembers] = useState<readonly Member[]>([]);
	const next = useRef(0);
	const load = useCallback(async () => {
		const call = `channels.members?roomId=${rid}&offset=${next.current}&count=${PAGE}`;
		// Moves on before the request is awaited, so a call that comes meanwhile asks for the
		// following page: offsets 0, 25, 50.
		next.current += PAGE;
		const page = await get<{ members: Member[] }>(session, call);
		// Builds on the state at the time of the update, as `load` is memoized and would otherwise
		// hold an old list.
		setMembers(known => [...known, ...page.members]);
	}, [session, rid]);
	useEffect(() => void load(), [load]);
	return (
		<FlatList
			testID='plain-members'
			style={{ flex: 1 }}
			data={members}
			keyExtractor={({ _id }) => _id}
			renderItem={({ item: { username, name } }) => (
				<View testID={username} style={{ flexDirection: 'row', height: 54 }}>
					<img src={`${session.url}/avatar/${username}?format=png&size=30`} alt='' width={30} height={30} />
					<Text>{name}</Text>
				</View>
			)}
			onEndReached={load}
			maxToRenderPerBatch={PAGE}
		/>
	);
}
