/** The system's own way of handing something to another app. */
import { Share } from 'react-native';

export const hasShareSheet = (): boolean => true;

/** Resolves also when the user thinks better of it. */
export async function shareText(message: string, title?: string): Promise<void> {
	await Share.share({ message, title }, { dialogTitle: title });
}
