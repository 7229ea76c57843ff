import { Linking } from 'react-native';
import { findNativeModule } from './nativeModule';
import { onSharedContent, takeSharedContent } from './sharedContent';

/** Our own module in `modules/launch-link`: the system would hand out the link again when the app restarts. */
const launchLink = findNativeModule<{ forget(): void }>('LaunchLink');

/** The link that opened the app, or what another app shared by it. It is handed over once. */
export async function takeLaunchLink(): Promise<string | null> {
	const shared = await takeSharedContent();
	if (shared) return shared;
	const link = await Linking.getInitialURL();
	launchLink?.forget();
	return link;
}

/** Links that reach the app while it runs. */
export function onLink(listener: (url: string) => void): () => void {
	const subscription = Linking.addEventListener('url', ({ url }) => {
		launchLink?.forget();
		listener(url);
	});
	const stopSharing = onSharedContent(async () => {
		const link = await takeSharedContent();
		if (link) listener(link);
	});
	return () => {
		subscription.remove();
		stopSharing();
	};
}

/** Whether the system knows an app for such addresses. */
export function canOpenUrl(url: string): Promise<boolean> {
	return Linking.canOpenURL(url);
}

/** Rejects when the system has nothing that opens the address. */
export async function openUrl(url: string): Promise<void> {
	await Linking.openURL(url);
}

/** Whether `openUrl` would be let through at this moment. */
export const mayOpenWindow = (): boolean => true;
