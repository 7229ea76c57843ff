import { useEffect, useRef } from 'react';
import { useDispatch } from 'react-redux';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { isLoaderType } from '@/services/messages/history/loaderRows';
import { roomHistoryRequest } from '@/store/actions/room';
import { useAppSelector } from '@/store/useAppSelector';
import type { MessageRow } from './useMessages';

/** A room may consist of hidden system messages for longer than anybody wants to load. */
const MAX_AUTO_LOADS = 10;

interface AutoLoad {
	readonly rid: string;
	readonly t: string;
	readonly messages: readonly MessageRow[];
	/** False while nothing is hidden in the room, or while an earlier part of it is shown. */
	readonly isNeeded: boolean;
}

/** Loads older messages by itself where hidden system messages would leave the list nearly empty. */
export function useAutoLoad({ rid, t, messages, isNeeded }: AutoLoad): void {
	const dispatch = useDispatch();
	const version = useAppSelector(({ server }) => server.version);
	const historyLoaders = useAppSelector(({ room }) => room.historyLoaders);
	const requests = useRef({ count: 0, loaderId: '' });
	const isPossible = isNeeded && compareServerVersion(version, 'greaterThanOrEqualTo', '3.16.0');
	const loaderId = isPossible ? messages.find(message => isLoaderType(message.t))?.id : undefined;

	useEffect(() => {
		const last = requests.current;
		if (!loaderId || loaderId === last.loaderId || last.count >= MAX_AUTO_LOADS) return;
		if (historyLoaders.includes(loaderId)) return;
		requests.current = { count: last.count + 1, loaderId };
		dispatch(roomHistoryRequest({ rid, t, loaderId }));
	}, [dispatch, historyLoaders, loaderId, rid, t]);
}
