/** The ways into a conference. */
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { showConfirmationAlert, showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import { openLink } from '@/helpers/openLink';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { ANYWHERE, NavigationService, waitForScreen } from '@/lib/navigation/navigationService';
import type { AppParams } from '@/lib/navigation/screens';
import { isInActiveVoipCall } from '@/media-signaling/callStore';
import { askForBluetooth } from '@/platform/calls/bluetooth';
import { mayOpenWindow } from '@/platform/links';
import { videoConferenceJoin } from '@/server/calls/videoConference';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';
import type { ConferenceDevices } from '@/store/types';

interface Entrance extends Partial<ConferenceDevices> {
	/** The user comes from a notification. */
	readonly fromPush?: boolean;
}

/** Those that the workspace is being asked for. */
const joining = new Set<string>();

/** Opens a conference that the workspace manages, once however often it is asked for. Says so when it can't. */
export async function videoConfJoin(callId: string, entrance: Entrance, workspace: ConnectedWorkspace): Promise<void> {
	const { cam = false, mic = true, fromPush = false } = entrance;
	// Those in the one conversation would hear the other.
	if (isInActiveVoipCall()) return showErrorAlert(i18n.t('VoIP_Already_In_Call'));
	if (joining.has(callId)) return;
	joining.add(callId);
	try {
		const { success, url, providerName } = await videoConferenceJoin(callId, { cam, mic }, workspace);
		if (!success || !url || !workspace.isCurrent()) return;
		if (providerName !== 'jitsi') return await openElsewhere(url);
		await waitForScreen('JitsiMeetView');
		if (workspace.isCurrent()) openPage({ url, videoConf: true, callId });
	} catch (error) {
		log(error);
		showErrorAlertWithEMessage(error, undefined, i18n.t(fromPush ? 'Missed_call' : 'error-init-video-conf'));
	} finally {
		joining.delete(callId);
	}
}

/** Browsers open a window only for somebody who has just pressed something, and the other side may have taken its time. */
async function openElsewhere(url: string): Promise<void> {
	if (mayOpenWindow()) return openLink(url);
	showConfirmationAlert({
		title: i18n.t('Video_call'),
		confirmationText: i18n.t('Join'),
		isDestructive: false,
		onPress: () => void openLink(url),
		// The sheet of the call is on its way out.
		screen: ANYWHERE
	});
}

/** The others count on whoever has joined, so it opens wherever the user has gone on to meanwhile. */
const openPage = (conference: AppParams['JitsiMeetView']): void =>
	NavigationService.navigate('JitsiMeetView', conference);

/** False when the conference isn't in front any more. */
export function videoConfLeave(callId: string): boolean {
	const { name, params } = NavigationService.getCurrentRoute() ?? {};
	const isInFront = name === 'JitsiMeetView' && (params as AppParams['JitsiMeetView']).callId === callId;
	if (isInFront) NavigationService.back();
	return isInFront;
}

type CalledRoom = RoomFields<'t' | 'name' | 'usernames'> & { readonly rid: string };

/** Opens the room's conference on workspaces before 5.0.0, which leave its address to the app. */
export async function callJitsi({ room, cam = false }: { room: CalledRoom; cam?: boolean }): Promise<void> {
	logEvent(events[cam ? 'RA_JITSI_AUDIO' : 'RA_JITSI_VIDEO']);
	const workspace = connectedWorkspace();
	const url = await jitsiURL(room, workspace);
	if (!workspace.isCurrent()) return;
	if (url) openPage({ url, rid: room.rid });
	else showErrorAlert(i18n.t('error-init-video-conf'));
}

/** Empty where the workspace has no conferences. */
async function jitsiURL(room: CalledRoom, workspace: ConnectedWorkspace): Promise<string> {
	const { settings } = workspace;
	const { Jitsi_Domain: domain = '', Jitsi_URL_Room_Prefix: prefix = '', uniqueID = '' } = settings;
	if (!settings.Jitsi_Enabled) return '';
	const token = settings.Jitsi_Enabled_TokenAuth ? await accessToken(room.rid, workspace) : '';
	const title = room.t === SubscriptionType.DIRECT ? (room.usernames ?? []).join(' x ') : (room.name ?? '');
	const name = settings.Jitsi_URL_Room_Hash ? `${uniqueID}${room.rid}` : encodeURIComponent(title);
	return `${settings.Jitsi_SSL ? 'https' : 'http'}://${domain}/${prefix}${name}${token}`;
}

/** Without one the conference's own server may still let the user in. */
async function accessToken(rid: string, workspace: ConnectedWorkspace): Promise<string> {
	try {
		return `?jwt=${await workspace.methodCallWrapper('jitsi:generateAccessToken', rid)}`;
	} catch {
		logEvent(events.RA_JITSI_F);
		return '';
	}
}

/** So that a call can use a headset without wires. A call without one goes on as well. */
export const handleAndroidBltPermission = (): Promise<void> => askForBluetooth();
