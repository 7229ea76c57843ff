/** Moving between the workspaces that this device knows. */
import { hideActionSheetRef } from '@/containers/ActionSheet';
import type { Server } from '@/database/models/servers/Server';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { screenInFront } from '@/lib/navigation/navigationService';
import { requestNewServer } from '@/lib/signals/newServerRequest';
import { mayLeave } from '@/services/calls/mayEndCall';
import { goRoom } from '@/services/rooms/goRoom';
import { localAuthenticate, saveLastLocalAuthenticationSession } from '@/services/session/localAuthentication';
import { removeServer } from '@/services/session/logout';
import { isSignedInTo } from '@/services/session/storedSession';
import { askBeforeLoss } from '@/services/session/unsentWork';
import { appStart } from '@/store/actions/app';
import { selectServerRequest, serverInitAdd } from '@/store/actions/server';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';

/** The next screen comes when the sheet has gone. */
const SHEET_CLOSES_WITHIN = 300;

const currentServer = () => store.getState().server.server;

/** What the user has tapped last. A screen lock takes time to decide, in which they may tap another workspace. */
let chosen: string | null = null;

export async function switchWorkspace(workspace: Server): Promise<void> {
	hideActionSheetRef();
	chosen = workspace.id;
	if (chosen === currentServer()) return;
	const screen = screenInFront();
	// A link may have led elsewhere while the question was open.
	if (!(await mayLeave()) || chosen !== workspace.id || !screen.isFocused()) return;
	await leaveFor(workspace);
}

async function leaveFor({ id: server, version }: Server): Promise<void> {
	logEvent(events.RL_CHANGE_SERVER);
	// The room beside the list belongs to the workspace that the user leaves.
	if (getIsMasterDetail()) goRoom({ item: {} }).catch(log);

	if (!isSignedInTo(server)) {
		showNewServerScreen();
		requestNewServer(server);
		return;
	}
	try {
		await localAuthenticate(server);
	} catch {
		// It was removed while its row was still there.
		return;
	}
	if (chosen !== server) return;
	noteLastMoment();
	store.dispatch(selectServerRequest(server, version ?? '', true, true));
}

export function addWorkspace(): void {
	logEvent(events.RL_ADD_SERVER);
	hideActionSheetRef();
	chosen = null;
	setTimeout(() => {
		void mayLeave().then(isAllowed => isAllowed && showNewServerScreen());
	}, SHEET_CLOSES_WITHIN);
}

/** The time away begins now: whoever comes right back isn't asked for the passcode. */
function noteLastMoment(): void {
	saveLastLocalAuthenticationSession(currentServer()).catch(log);
}

/** The way back from there leads to the workspace in use. */
function showNewServerScreen(): void {
	noteLastMoment();
	store.dispatch(serverInitAdd(currentServer()));
	store.dispatch(appStart({ root: RootEnum.ROOT_OUTSIDE }));
}

/** The workspace in use is left by signing out. */
export function deleteWorkspace({ id: server }: Server): void {
	if (server === currentServer()) return;
	void askBeforeLoss(server, {
		message: i18n.t('This_will_remove_all_data_from_this_server'),
		confirmationText: i18n.t('Delete'),
		onPress: () => {
			hideActionSheetRef();
			removeServer({ server }).catch(log);
		}
	});
}
