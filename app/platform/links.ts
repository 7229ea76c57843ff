import { Linking } from 'react-native';

/** The link that opened the app. */
export function takeLaunchLink(): Promise<string | null> {
	return Linking.getInitialURL();
}

/** Links that reach the app while it runs. */
export function onLink(listener: (url: string) => void): () => void {
	const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
	return () => subscription.remove();
}

/** Whether the system knows an app for such addresses. */
export function canOpenUrl(url: string): Promise<boolean> {
	return Linking.canOpenURL(url);
}

/** Rejects when the system has nothing that opens the address. */
export async function openUrl(url: string): Promise<void> {
	await Linking.openURL(url);
}
