/*
 * Holds a room's translation setting and saves changes to it. The switch shows the user's choice
 * while it is being saved, whereas a language waits for its answer. Both go through save, and a
 * failure is recorded as an event.
 */
import { events, logEvent } from '@/lib/log';
import { useChoices } from '@/lib/react/useChoices';
import { useLatest } from '@/lib/react/useLatest';
import { useRenewedState } from '@/lib/react/useRenewedState';
import { wasDone } from '@/server/calls/reply';
import { type AutoTranslateChange, saveAutoTranslate } from '@/server/calls/translation';
import { useWorkspace } from '@/server/useWorkspace';
import type { KnownRoom } from '../params';

/** The user's own setting for the room. Another language shows once it is saved. */
export function useTranslation(room: KnownRoom) {
	const workspace = useWorkspace();
	const { chosen, choose } = useChoices<'autoTranslate', boolean>(room);
	const [language, setLanguage] = useRenewedState(room.autoTranslateLanguage, room.autoTranslateLanguage);
	const startChoice = useLatest();

	// A refusal and a thrown error both end as false, so callers have a single result to check.
	async function save(change: AutoTranslateChange): Promise<boolean> {
		try {
			return wasDone(await saveAutoTranslate({ rid: room.rid, ...change }, workspace));
		} catch {
			return false;
		}
	}

	async function toggle(value: boolean): Promise<void> {
		logEvent(events.AT_TOGGLE_TRANSLATE);
		const change = { field: 'autoTranslate', value: value ? '1' : '0', options: { defaultLanguage: 'en' } } as const;
		if (!(await choose('autoTranslate', value, () => save(change)))) logEvent(events.AT_TOGGLE_TRANSLATE_F);
	}

	async function chooseLanguage(code: string): Promise<void> {
		logEvent(events.AT_SET_LANG);
		// Taken before the request, so the order of taps decides and not that of the answers:
		// after en and then nl, a late answer for en changes nothing on the screen.
		const isLatest = startChoice();
		if (!(await save({ field: 'autoTranslateLanguage', value: code }))) logEvent(events.AT_SET_LANG_F);
		else if (isLatest()) setLanguage(code);
	}

	return { enabled: chosen('autoTranslate') ?? !!room.autoTranslate, language, toggle, chooseLanguage };
}
