/**
 * Once the app is out of sight the system may end it, and with it the forms that are open. What their user has written there
 * is noted until they are back, and the next start offers it.
 */
import { findNotes, readNote, removeNote, writeNote } from '@/database/notes';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { wordsInForms } from '@/lib/navigation/leaveGuard';
import { random } from '@/lib/random';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

type Place = Pick<ConnectedWorkspace, 'database'>;

const START = 'forms:';

/** Other notes are left from earlier runs of the app. */
const OWN = START + random(17);

export function noteForms({ database }: Place): void {
	const words = wordsInForms();
	if (words) writeNote(database, OWN, words);
	else removeNote(database, OWN);
}

/** The forms are in sight again. */
export const forgetNotedForms = ({ database }: Place): void => removeNote(database, OWN);

export async function offerLeftForms({ database }: Place): Promise<void> {
	const left = findNotes(database, START).filter(name => name !== OWN);
	const words = left.map(name => readNote(database, name));
	for (const name of left) removeNote(database, name);
	if (left.length) tellUnsentText(words.join('\n\n'), i18n.t('Left_in_form'));
}
