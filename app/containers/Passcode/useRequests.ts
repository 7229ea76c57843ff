import { useEffect, useEffectEvent, useState } from 'react';
import EventEmitter, { type AppEvents } from '@/lib/signals/EventEmitter';

type RequestEvent = 'LOCAL_AUTHENTICATE' | 'CHANGE_PASSCODE';

type Requests<Request> = readonly [requests: readonly Request[], forget: (answered: readonly Request[]) => void];

/**
 * The requests that a modal has yet to answer. One that comes while another is on the screen joins it: whoever has
 * sent them goes on waiting for the same user. `onPointless` ends them when that user has been signed out meanwhile.
 */
export function useRequests<Event extends RequestEvent>(
	event: Event,
	onPointless: () => void
): Requests<AppEvents[Event][0]> {
	const [requests, setRequests] = useState<readonly AppEvents[Event][0][]>([]);
	useEffect(
		() => EventEmitter.on(event, (...[request]: AppEvents[Event]) => setRequests(others => [...others, request])),
		[event]
	);

	const withdraw = useEffectEvent(() => {
		if (requests.length) onPointless();
	});
	useEffect(() => EventEmitter.on('PASSCODE_FORGOTTEN', () => withdraw()), []);

	const forget = (answered: readonly AppEvents[Event][0][]) =>
		setRequests(current => current.filter(request => !answered.includes(request)));
	return [requests, forget];
}
