import { useEffect } from 'react';
import { getUserPresence } from '@/services/workspace/presence';
import { getPresence } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { Status, type StatusProps } from './Status';

interface StatusContainerProps extends StatusProps {
	/** The user's id. */
	id: string;
	/** Known already, so that nobody has to be asked. */
	status?: string;
	/** What shows until the workspace has told more. */
	lastKnown?: string;
}

/** Somebody's presence as the workspace tells it, now and whenever it changes. */
export function StatusContainer({ id, status, lastKnown = 'loading', ...rest }: StatusContainerProps) {
	const connected = useAppSelector(({ meteor }) => meteor.connected);
	const known = useAppSelector(state => getPresence(state, id));
	const isMissing = connected && known === 'loading' && status === undefined;

	useEffect(() => {
		if (isMissing) getUserPresence(id);
	}, [isMissing, id]);

	return <Status {...rest} status={status ?? (known === 'loading' ? lastKnown : known)} />;
}
