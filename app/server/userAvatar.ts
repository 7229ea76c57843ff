import { appendFile } from '@/platform/formFile';
import { store } from '@/store/holder';
import { loginHeaders } from './httpIdentity';
import { requestHeaders } from './sdk/settings';

/** Sends a local picture as the signed-in user's avatar, and resolves with the workspace's answer. */
export async function uploadUserAvatarMultipart(uri: string, type: string, name: string): Promise<unknown> {
	const address = `${store.getState().server.server}/api/v1/users.setAvatar`;
	const form = new FormData();
	await appendFile(form, 'image', { uri, type, name });
	return send(address, form, { ...requestHeaders(address), ...loginHeaders() });
}

/** Not by `fetch`: on devices it takes no files that are known by their address alone. */
function send(address: string, form: FormData, headers: Readonly<Record<string, string>>): Promise<unknown> {
	return new Promise((resolve, reject) => {
		const request = new XMLHttpRequest();
		request.open('POST', address);
		for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
		request.onerror = () => reject(new Error('Network request failed'));
		request.onload = () => {
			if (request.status < 200 || request.status >= 400) return reject(new Error(`Error: ${request.status}`));
			try {
				resolve(JSON.parse(request.responseText));
			} catch (error) {
				reject(error);
			}
		};
		request.send(form);
	});
}
