import { getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import mime from 'mime';

/** Lets the other app read this one file. */
const GRANT_READ = 1;

/**
 * Has another app show a file of this one; the user chooses which. `name` is what the user calls the file. Resolves with
 * whether the file is no longer needed here.
 */
export async function openFile(uri: string, name: string): Promise<boolean> {
	await startActivityAsync('android.intent.action.VIEW', {
		data: await getContentUriAsync(uri),
		type: mime.getType(name) ?? '*/*',
		flags: GRANT_READ
	});
	return false;
}
