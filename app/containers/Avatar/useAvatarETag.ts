import { type Model, Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { getLoggedUserById } from '@/database/lookups/servers';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { USERS_TABLE } from '@/database/tables';
import { SubscriptionType } from '@/store/enums';

interface AvatarOwner {
	/** The signed-in user. */
	readonly username?: string;
	readonly id?: string;
	/** Whose picture it is: a user's name or a room's. */
	readonly text: string;
	readonly type?: string;
	readonly rid?: string;
}

/** The version of the owner's picture; it changes with the picture, and a new address then loads the new one. */
export function useAvatarETag({ username, text, type = '', rid, id }: AvatarOwner): { avatarETag: string } {
	const owner = [username, text, type, rid, id].join('\n');
	const [known, setKnown] = useState({ owner, tag: '' });

	useEffect(() => {
		let isGone = false;
		const ends: (() => void)[] = [];
		function follow(row: OwnerRow): void {
			const observed = row.observe().subscribe(({ avatarETag }) => {
				const tag = avatarETag ?? '';
				// A room's row changes with every message.
				setKnown(last => (last.owner === owner && last.tag === tag ? last : { owner, tag }));
			});
			ends.push(() => observed.unsubscribe());
		}
		findOwner({ username, text, type, rid, id })
			.then(row => {
				if (isGone) return;
				if (row) follow(row);
				// After a first login people are shown before anything is stored of them.
				else if (username !== text && type === SubscriptionType.DIRECT) ends.push(awaitPerson(text, follow));
			})
			// Without a version the picture is loaded all the same.
			.catch(() => {});
		return () => {
			isGone = true;
			for (const end of ends) end();
		};
	}, [owner, username, text, type, rid, id]);

	// A row of a list may be given to somebody else at any time.
	return { avatarETag: known.owner === owner ? known.tag : '' };
}

const peopleNamed = (username: string) => activeDatabase().get(USERS_TABLE).query(Q.where('username', username));

function awaitPerson(username: string, found: (row: OwnerRow) => void): () => void {
	const observed = peopleNamed(username)
		.observe()
		.subscribe(([person]) => person && found(person));
	return () => observed.unsubscribe();
}

type OwnerRow = Model & { avatarETag?: string | null };

async function findOwner({ username, text, type, rid, id }: AvatarOwner): Promise<OwnerRow | null | undefined> {
	if (username === text) return id ? getLoggedUserById(id) : null;
	if (type === SubscriptionType.DIRECT) {
		const [person] = await peopleNamed(text).fetch();
		return person;
	}
	return rid ? getSubscriptionByRoomId(rid, activeDatabase()) : null;
}
