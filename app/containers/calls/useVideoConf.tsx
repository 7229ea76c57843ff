import { showActionSheetRef } from '@/containers/ActionSheet';
import { StartACallActionSheet } from '@/containers/StartACallActionSheet';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { screenInFront } from '@/lib/navigation/navigationService';
import { askForCamera } from '@/platform/camera/frontCamera';
import { videoConferenceGetCapabilities } from '@/server/calls/videoConference';
import { Sdk } from '@/server/service';
import { handleAndroidBltPermission } from '@/services/calls/videoConference';
import { toCallFailure } from '@/store/callFailure';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import { useVideoConfCall } from './useVideoConfCall';

interface VideoConf {
	/** A conference may be started in the room. */
	readonly callEnabled: boolean;
	/** The button shows, but the user can't start one here at the moment. */
	readonly disabledTooltip: boolean;
	/** Opens the sheet in which a conference begins. */
	showInitCallActionSheet(): void;
}

/** Starting a video conference in a room. */
export function useVideoConf(rid: string): VideoConf {
	const { callEnabled, disabledTooltip, roomType } = useVideoConfCall(rid);

	async function openSheet(): Promise<void> {
		const screen = screenInFront();
		if (!callEnabled || !(await canStartConference()) || !screen.isFocused()) return;
		showActionSheetRef({
			name: i18n.t('Start_a_call'),
			children: <StartACallActionSheet rid={rid} roomType={roomType} />,
			portraitSnaps: ['60%'],
			landscapeSnaps: ['90%'],
			enableContentPanningGesture: false,
			fullContainer: true
		});
		if (await askForCamera()) await handleAndroidBltPermission();
	}

	return { callEnabled, disabledTooltip, showInitCallActionSheet: () => void openSheet().catch(log) };
}

/** Says why not. */
async function canStartConference(): Promise<boolean> {
	if (!Sdk.isAtLeast('5.0.0')) return true;
	try {
		await videoConferenceGetCapabilities(Sdk);
		return true;
	} catch (error) {
		const isAdmin = getUserSelector(store.getState()).roles?.includes('admin');
		const reason = `${isAdmin ? 'admin-' : ''}${toCallFailure(error).data?.error}`;
		const [title, text] = [`${reason}-header`, `${reason}-body`];
		if (i18n.isTranslated(title) && i18n.isTranslated(text)) showErrorAlert(i18n.t(text), i18n.t(title));
		else tellFailure(error);
		return false;
	}
}
