/*
 * Fetches what the URI points to and appends it as a `File` with the given name and type.
 */
import type { FileToSend } from './formFileTypes';

export async function appendFile(form: FormData, field: string, { uri, type, name }: FileToSend): Promise<void> {
	const response = await fetch(uri);
	form.append(field, new File([await response.blob()], name, { type }));
}
