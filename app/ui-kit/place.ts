import { NavigationService } from '@/lib/navigation/navigationService';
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

/** At once for who is there still. Who has gone on writes or talks elsewhere, and isn't disturbed before they come back. */
export function whenBackAt(place: string, then: () => void): void {
	if (placeInFront() === place) {
		then();
		return;
	}
	const workspace = currentWorkspace();
	const stop = navigationRef.current?.addListener('state', () => {
		const isElsewhere = currentWorkspace() !== workspace;
		const isBack = placeInFront() === place;
		if (isElsewhere || isBack) stop?.();
		if (isBack && !isElsewhere) then();
	});
}
