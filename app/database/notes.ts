/**
 * Texts that must not get lost, noted beside a database. The browser stores a database only after a moment, and a page that
 * closes may not live to see it; a note is written at once. It goes when the database has stored the text itself.
 */
import type { Database } from '@nozbe/watermelondb';
import log from '@/lib/log';
import { untilStored } from '@/platform/storage/databaseAdapter';
import UserPreferences from './userPreferences';

type Noted = Pick<Database, 'adapter'>;

const PREFIX = 'note';

/** Neither a database's name nor an id has a blank. */
const keyOf = (database: Noted, name: string) => `${PREFIX} ${database.adapter.dbName} ${name}`;

export function writeNote(database: Noted, name: string, text: string): void {
	try {
		UserPreferences.setString(keyOf(database, name), text);
	} catch (error) {
		// The store may be full. The database still gets the text, unless there is no room for that either.
		log(error);
		untilStored().catch(() => {
			tellOfLoss?.();
			tellOfLoss = undefined;
		});
	}
}

let tellOfLoss: (() => void) | undefined;

/** Tells once that texts can be stored nowhere any more. */
export function onNothingStored(tell: () => void): void {
	tellOfLoss = tell;
}

/** Null when there is none. An empty text is a note as well. */
export function readNote(database: Noted, name: string): string | null {
	const key = keyOf(database, name);
	return UserPreferences.getString(key) ?? (UserPreferences.contains(key) ? '' : null);
}

/** The names of all notes that begin with this. */
export function findNotes(database: Noted, start = ''): string[] {
	const prefix = keyOf(database, '');
	return UserPreferences.getAllKeys().flatMap(key => (key.startsWith(prefix + start) ? key.slice(prefix.length) : []));
}

/** Their texts, by their names. */
export const readNotes = (database: Noted): Record<string, string> =>
	Object.fromEntries(findNotes(database).map(name => [name, readNote(database, name) ?? '']));

/**
 * To be called when the database holds the text. A note that says something else by then stays.
 * @param isHeld Whether the database still holds it then, where its row may go meanwhile.
 */
export async function dropNoteWhenStored(
	database: Noted,
	name: string,
	isHeld: () => Promise<boolean> = async () => true
): Promise<void> {
	const text = readNote(database, name);
	if (text === null) return;
	try {
		await untilStored();
	} catch {
		// It has been reported. The next start finds the note.
		return;
	}
	if ((await isHeld()) && readNote(database, name) === text) UserPreferences.removeItem(keyOf(database, name));
}

/** For a text that no longer matters. */
export const removeNote = (database: Noted, name: string): void => UserPreferences.removeItem(keyOf(database, name));

/** Whoever uses the database next must not read them. */
export function removeNotes(database: Noted): void {
	for (const name of findNotes(database)) removeNote(database, name);
}
