import { useEffect, useState } from 'react';
import EventEmitter from '@/lib/EventEmitter';

type Requests<Request> = readonly [requests: readonly Request[], forget: (answered: readonly Request[]) => void];

/**
 * The requests that a modal has yet to answer. One that comes while another is on the screen joins it: whoever has
 * sent them goes on waiting for the same user.
 */
export function useRequests<Request>(event: string): Requests<Request> {
	const [requests, setRequests] = useState<readonly Request[]>([]);
	useEffect(() => {
		const listener = EventEmitter.addEventListener(event, (request: Request) =>
			setRequests(others => [...others, request])
		);
		return () => EventEmitter.removeListener(event, listener);
	}, [event]);

	const forget = (answered: readonly Request[]) =>
		setRequests(current => current.filter(request => !answered.includes(request)));
	return [requests, forget];
}
