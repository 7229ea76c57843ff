import { useEffect, useRef } from 'react';
import { events, logEvent } from '@/lib/log';
import { useLatest } from '@/lib/react/useLatest';
import { useRenewedState } from '@/lib/react/useRenewedState';
import { wasDone } from '@/server/calls/reply';
import { type AutoTranslateChange, saveAutoTranslate } from '@/server/calls/translation';
import { Sdk } from '@/server/service';
import type { KnownRoom } from '../params';

/**
 * The user's own setting for the room. What has just been chosen shows until the room's row says something new, as it also
 * does after a change on another device.
 */
export function useTranslation({ rid, autoTranslate, autoTranslateLanguage }: KnownRoom) {
	const [enabled, setEnabled] = useRenewedState(!!autoTranslate, !!autoTranslate);
	const [language, setLanguage] = useRenewedState(autoTranslateLanguage, autoTranslateLanguage);

	const startToggle = useLatest();
	const startChoice = useLatest();

	/** What the workspace holds, as far as is known: of two quick presses both may fail. */
	const isOnThere = useRef(!!autoTranslate);
	useEffect(() => {
		isOnThere.current = !!autoTranslate;
	}, [autoTranslate]);

	async function save(change: AutoTranslateChange): Promise<boolean> {
		try {
			return wasDone(await saveAutoTranslate({ rid, ...change }, Sdk));
		} catch {
			return false;
		}
	}

	async function toggle(value: boolean): Promise<void> {
		logEvent(events.AT_TOGGLE_TRANSLATE);
		const isLatest = startToggle();
		setEnabled(value);
		const options = { defaultLanguage: 'en' };
		if (await save({ field: 'autoTranslate', value: value ? '1' : '0', options })) {
			isOnThere.current = value;
			return;
		}
		logEvent(events.AT_TOGGLE_TRANSLATE_F);
		if (isLatest()) setEnabled(isOnThere.current);
	}

	async function chooseLanguage(code: string): Promise<void> {
		logEvent(events.AT_SET_LANG);
		const isLatest = startChoice();
		if (!(await save({ field: 'autoTranslateLanguage', value: code }))) logEvent(events.AT_SET_LANG_F);
		else if (isLatest()) setLanguage(code);
	}

	return { enabled, language, toggle, chooseLanguage };
}
