/**
 * Voice calls, for the rest of the app. All that they need is loaded when somebody who may call signs in; for everybody
 * else there is only this door.
 */
import { showErrorAlert } from '@/helpers/alerts';
import { getUidDirectMessage } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { onAbort } from '@/lib/waits/onAbort';
import { getUniqueId } from '@/platform/device';
import { offerToTests } from '@/platform/testDoubles';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { store } from '@/store/holder';
import { isInActiveVoipCall, useCallStore } from './callStore';
import { requestVoipCallPermissions } from './requestVoipCallPermissions';
import { useRingingCalls } from './ringingCalls';
import type { PartyType } from './signals/values';
import type { VoiceSession } from './VoiceSession';

interface Holder {
	/** Missing while it loads. */
	session?: VoiceSession;
}

let current: Holder | null = null;

/** Those that wait for the session. */
const waiting = new Set<() => void>();

export const mediaSessionInstance = {
	/** Whether there is a session, or one on its way. */
	isStarted: (): boolean => current !== null,

	async init(userId: string): Promise<void> {
		void mediaSessionInstance.reset();
		const workspace = connectedWorkspace();
		const own: Holder = {};
		current = own;
		const [{ VoiceSession }, deviceId] = await Promise.all([import('./VoiceSession'), getUniqueId()]).catch(error => {
			// The next login tries again.
			if (current === own) current = null;
			throw error;
		});
		if (current !== own) return;
		own.session = new VoiceSession(workspace, userId, deviceId);
		const started = own.session.start();
		for (const tell of waiting) tell();
		await started;
	},

	/** Resolves with false when it isn't there in time, or when the wait is called off. */
	whenInitialized(limit: number, signal: AbortSignal): Promise<boolean> {
		if (current?.session) return Promise.resolve(true);
		return new Promise(resolve => {
			const finish = () => {
				clearTimeout(timer);
				waiting.delete(finish);
				resolve(Boolean(current?.session));
			};
			const timer = setTimeout(finish, limit);
			waiting.add(finish);
			onAbort(signal, finish);
		});
	},

	/**
	 * Ends the call that goes on, too. Call it while the connection is still open, so that the other side hears of it. It all
	 * happens at once; resolves once the workspace knows.
	 */
	reset(): Promise<void> {
		const ended = current;
		current = null;
		const told = ended?.session?.end();
		useCallStore.getState().reset();
		return told ?? Promise.resolve();
	},

	/** By the id of a user, or by a number. Rejects with words for the user when another call goes on. */
	async startCall(target: string, type: PartyType): Promise<void> {
		refuseSecondCall();
		const own = current;
		if (isSelfUserId(target)) return;
		if (!own?.session || !isLoginReady()) {
			tellStillConnecting();
			return;
		}
		if (!(await requestVoipCallPermissions())) return;
		refuseSecondCall();
		// The user may have left the workspace meanwhile, or lost the connection.
		if (own !== current) return;
		if (isLoginReady()) own.session.startCall(type, target);
		else tellStillConnecting();
	},

	/** Calls the other person of a direct message. */
	async startCallByRoom(room: Parameters<typeof getUidDirectMessage>[0]): Promise<void> {
		const userId = getUidDirectMessage(room);
		if (userId && !isInActiveVoipCall()) await mediaSessionInstance.startCall(userId, 'user').catch(log);
	},

	async answerCall(callId: string): Promise<void> {
		await current?.session?.answerCall(callId);
	},

	/** Refuses the call if it still rings here. */
	endCall(callId: string): void {
		current?.session?.endCall(callId);
	},

	/** The call may be known already, so a failure is none for the caller. */
	async applyRestStateSignals(): Promise<void> {
		await current?.session?.applyRestStateSignals().catch(log);
	}
};

offerToTests('calls', { mediaSessionInstance, useCallStore, useRingingCalls });

export function isSelfUserId(id: string): boolean {
	return Boolean(id) && store.getState().login.user.id === id;
}

function tellStillConnecting(): void {
	showErrorAlert(i18n.t('VoIP_Still_Connecting'), i18n.t('Oops'));
}

function refuseSecondCall(): void {
	if (isInActiveVoipCall()) throw new Error(i18n.t('VoIP_Already_In_Call'));
}
