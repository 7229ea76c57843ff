/*
 * Loads the notification preferences from the workspace and lays the user's choices over them. A
 * choice is sent by itself under its own name, and a failure to send it is told to the user.
 */
import { useCallback, useEffect, useState } from 'react';
import { tellFailure } from '@/helpers/alerts';
import log from '@/lib/log';
import { useChoices } from '@/lib/react/useChoices';
import { carriedOut } from '@/server/calls/reply';
import { getUserPreferences, setUserPreferences } from '@/server/calls/users';
import { useWorkspace } from '@/server/useWorkspace';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { NotificationPreference, NotificationPreferences } from './options';

/**
 * One shared object, so the fallback stays the same between renders.
 */
const NONE: NotificationPreferences = {};

/** As the workspace holds them, and as the user changes them here. */
export function useNotificationPreferences() {
	const workspace = useWorkspace();
	const userId = useAppSelector(state => getUserSelector(state).id) ?? '';
	// Either the preferences themselves or a word for why there are none, so the two can't
	// contradict each other.
	const [held, setHeld] = useState<NotificationPreferences | 'loading' | 'failed'>('loading');
	const preferences = typeof held === 'string' ? NONE : held;
	const { chosen, choose } = useChoices<NotificationPreference, string>(preferences);

	const load = useCallback(async () => {
		setHeld('loading');
		try {
			const reply = await getUserPreferences(userId, workspace);
			// A refused reply and one without preferences both end as 'failed'.
			setHeld((reply.success && reply.preferences) || 'failed');
		} catch (error) {
			log(error);
			setHeld('failed');
		}
	}, [userId, workspace]);
	useEffect(() => void load(), [load]);

	const change = (name: NotificationPreference, value: string) =>
		choose(name, value, () => carriedOut(setUserPreferences(userId, { [name]: value }, workspace))).catch(tellFailure);

	return {
		status: typeof held === 'string' ? held : 'loaded',
		// The choice made here comes first, then what the workspace holds.
		chosenValue: (name: NotificationPreference) => chosen(name) ?? preferences[name],
		change,
		load
	};
}
