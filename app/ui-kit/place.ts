import { NavigationService } from '@/lib/navigation/navigationService';
import { isSheetOpen } from '@/lib/navigation/openSheet';
import EventEmitter from '@/lib/signals/EventEmitter';
import { timeToPause } from '@/lib/waits/writing';
import { currentWorkspace } from '@/server/connectedWorkspace';

const { navigationRef } = NavigationService;

type State = NonNullable<ReturnType<NonNullable<typeof navigationRef.current>['getRootState']>>;
type Route = Omit<State['routes'][number], 'state'> & { readonly state?: { readonly index?: number; routes: Route[] } };

/** Where the user is. A room is the same place when it is opened anew, and so it is below the forms of its apps. */
export function placeInFront(): string {
	let place = '';
	let state = navigationRef.current?.getRootState() as Route['state'];
	while (state) {
		const { routes, index = routes.length - 1 } = state;
		const route = routes.slice(0, index + 1).findLast(({ name }) => name !== 'ModalBlockView');
		const { rid = '', tmid = '' } = (route?.params ?? {}) as { readonly rid?: string; readonly tmid?: string };
		place = `${route?.name} ${rid} ${tmid}`;
		state = route?.state;
	}
	return place;
}

/**
 * At once for who is there still. Who has gone on writes or talks elsewhere, or in a sheet that would close, and isn't
 * disturbed before they come back. Nor is who has begun to write since that moment, before they pause.
 */
export function whenBackAt(place: string, since: number, then: () => void): void {
	const isBack = () => placeInFront() === place && !isSheetOpen();
	const workspace = currentWorkspace();
	if (isBack()) {
		const rest = timeToPause(since);
		if (rest && workspace) workspace.later(rest, () => whenBackAt(place, since, then));
		else then();
		return;
	}
	const look = () => {
		const isStillHere = currentWorkspace() === workspace;
		if (isStillHere && !isBack()) return;
		stop?.();
		EventEmitter.off('sheetClosed', look);
		if (isStillHere) whenBackAt(place, since, then);
	};
	const stop = navigationRef.current?.addListener('state', look);
	EventEmitter.on('sheetClosed', look);
}
