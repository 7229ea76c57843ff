/**
 * What the native shell brings for notifications and calls that come while the app is closed. It keeps what the user
 * answered to them until the app asks, and hands each over once: `modules/push-notifications`. A browser has none of it,
 * and the alternative push service is left to builds that bring it.
 */
import { DeviceEventEmitter } from 'react-native';
import { findNativeModule } from './nativeModule';
import { getTestDouble } from './testDoubles';

interface PushModule {
	/** The notification that the user has replied to, as JSON text. */
	getPendingNotification(): Promise<string | null>;
	/** The app tells of this message by itself. */
	keepPushQuiet(messageId: string): Promise<void>;
	setLauncherBadge(count: number): Promise<void>;
	/** From now on no push of these shows, in place of those named before. */
	silenceWorkspaces(servers: readonly string[]): Promise<void>;
}

interface VideoConfModule {
	/** The answer to a ringing conference call, as JSON text. */
	getPendingAction(): Promise<string | null>;
}

/** The push service of devices without the usual one. */
interface RuStorePush {
	getSavedToken(): Promise<string | null>;
	getToken(): Promise<string | null>;
}

export const pushModule = () => find<PushModule>('PushNotificationModule');
export const videoConfModule = () => find<VideoConfModule>('VideoConfModule');
export const ruStorePush = () => find<RuStorePush>('RuStorePush');

/** An answer to a conference call that is given while the app runs, as JSON text. */
export function onVideoConfAction(listener: (action: string) => void): () => void {
	const subscription = DeviceEventEmitter.addListener('VideoConfAction', listener);
	return () => subscription.remove();
}

const find = <Module extends object>(name: string): Module | null =>
	(getTestDouble<Module>(name) as Module | undefined) ?? findNativeModule<Module>(name);
