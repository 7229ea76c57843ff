import { useCallback, useEffect, useRef, useState } from 'react';
import { tellFailure } from '@/helpers/alerts';
import log from '@/lib/log';
import { carriedOut } from '@/server/calls/reply';
import { getUserPreferences, setUserPreferences } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { NotificationPreference, NotificationPreferences } from './options';

type State =
	{ readonly status: 'loading' | 'failed' } | { readonly status: 'loaded'; preferences: NotificationPreferences };

/** As the workspace holds them. A change shows at once, and is taken back when it isn't accepted. */
export function useNotificationPreferences() {
	const userId = useAppSelector(state => getUserSelector(state).id) ?? '';
	const [state, setState] = useState<State>({ status: 'loading' });
	/** What the workspace has, while the screen may already show more. */
	const taken = useRef<NotificationPreferences>({});

	const load = useCallback(async () => {
		setState({ status: 'loading' });
		try {
			const { success, preferences } = await getUserPreferences(userId, Sdk);
			taken.current = preferences ?? {};
			setState(success && preferences ? { status: 'loaded', preferences } : { status: 'failed' });
		} catch (error) {
			log(error);
			setState({ status: 'failed' });
		}
	}, [userId]);
	useEffect(() => void load(), [load]);

	const merge = (changeOf: (now: NotificationPreferences) => NotificationPreferences) =>
		setState(now => {
			return now.status === 'loaded'
				? { ...now, preferences: { ...now.preferences, ...changeOf(now.preferences) } }
				: now;
		});

	async function change(changed: NotificationPreferences): Promise<void> {
		const [name] = Object.keys(changed) as [NotificationPreference];
		// The user may have gone on to another value meanwhile.
		const undo = () => merge(now => (now[name] === changed[name] ? { [name]: taken.current[name] } : {}));
		merge(() => changed);
		try {
			if (await carriedOut(setUserPreferences(userId, changed, Sdk))) taken.current = { ...taken.current, ...changed };
			else undo();
		} catch (error) {
			undo();
			tellFailure(error);
		}
	}

	return { state, change: (changed: NotificationPreferences) => void change(changed), load: () => void load() };
}
