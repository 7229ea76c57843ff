import { APP, APP_STATE } from '../actionTypes';
import type { AppAction } from '../appAction';
import type { RootEnum } from '../enums';
import { patch } from '../patch';

export interface AppState {
	/** Absent until the first start has decided what to show. */
	readonly root?: RootEnum;
	/** Shown while the root is the loading one. */
	readonly text?: string;
	/** The app has finished starting: the splash screen may go. */
	readonly ready: boolean;
	readonly foreground: boolean;
	readonly background: boolean;
	/** Whether the mark of the reached presence limit is shown. */
	readonly notificationPresenceCap: boolean;
	/** The connection type as the platform names it, such as "wifi". */
	readonly netInfoState: string | null;
}

export const initialState: AppState = {
	ready: false,
	foreground: true,
	background: false,
	notificationPresenceCap: false,
	netInfoState: null
};

export default function app(state = initialState, action: AppAction): AppState {
	switch (action.type) {
		case APP_STATE.FOREGROUND:
			return patch(state, { foreground: true, background: false });
		case APP_STATE.BACKGROUND:
			return patch(state, { foreground: false, background: true });
		case APP.START:
			return patch(state, { root: action.root, text: action.text });
		case APP.INIT:
			return patch(state, { ready: false });
		case APP.READY:
			return patch(state, { ready: true });
		case APP.SET_NOTIFICATION_PRESENCE_CAP:
			return patch(state, { notificationPresenceCap: action.show });
		case APP.SET_NET_INFO_STATE:
			return patch(state, { netInfoState: action.netInfoState });
		default:
			return state;
	}
}
