import { useState } from 'react';
import { events, logEvent } from '@/lib/log';
import { wasDone } from '@/server/reply';
import { type AutoTranslateChange, saveAutoTranslate } from '@/server/translation';
import type { KnownRoom } from '../params';

/**
 * The user's own setting for the room. What has just been chosen shows until the room's row says something new, as it also
 * does after a change on another device.
 */
export function useTranslation({ rid, autoTranslate, autoTranslateLanguage }: KnownRoom) {
	const [enabled, setEnabled] = useFollowed(!!autoTranslate);
	const [language, setLanguage] = useFollowed(autoTranslateLanguage);

	async function save(change: AutoTranslateChange): Promise<boolean> {
		try {
			return wasDone(await saveAutoTranslate({ rid, ...change }));
		} catch {
			return false;
		}
	}

	async function toggle(value: boolean): Promise<void> {
		logEvent(events.AT_TOGGLE_TRANSLATE);
		setEnabled(value);
		const options = { defaultLanguage: 'en' };
		if (await save({ field: 'autoTranslate', value: value ? '1' : '0', options })) return;
		logEvent(events.AT_TOGGLE_TRANSLATE_F);
		setEnabled(!value);
	}

	async function chooseLanguage(code: string): Promise<void> {
		logEvent(events.AT_SET_LANG);
		if (await save({ field: 'autoTranslateLanguage', value: code })) setLanguage(code);
		else logEvent(events.AT_SET_LANG_F);
	}

	return { enabled, language, toggle, chooseLanguage };
}

/** A state that takes over each new value from outside. */
function useFollowed<Value>(value: Value): [Value, (value: Value) => void] {
	const [seen, setSeen] = useState(value);
	const [shown, setShown] = useState(value);
	if (seen !== value) {
		setSeen(value);
		setShown(value);
	}
	return [shown, setShown];
}
