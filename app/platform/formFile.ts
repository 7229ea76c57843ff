import type { FileToSend } from './formFileTypes';

/** React Native reads the file itself while it sends the form. */
export async function appendFile(form: FormData, field: string, file: FileToSend): Promise<void> {
	form.append(field, file as unknown as Blob);
}
