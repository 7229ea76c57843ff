/**
 * Where to load an attachment from. On a workspace that protects its files the address carries the user's
 * login, so it matters that no address outside the workspace ever gets it: attachments come from whoever
 * writes a message.
 */
import { addressBelow, cdnAddress, encodeAddress, parseAddress } from '@/lib/addresses/addresses';
import { isImageBase64 } from '@/lib/text';
import { store } from '@/store/holder';

export function formatAttachmentUrl(
	url: string,
	userId: string,
	token: string,
	server: string,
	sourceUrl?: string
): string {
	if (isImageBase64(url) || url.startsWith('file://')) return url;
	const { FileUpload_ProtectFiles: protectsFiles } = store.getState().settings;
	const login = { vq_token: token, vq_uid: userId };

	if (url.startsWith('http')) {
		if (sourceUrl && !isWithin(sourceUrl, server)) return sourceUrl;
		if (url.includes('vq_token')) return encodeAddress(url);
		return protectsFiles && isOfWorkspace(url, server) ? withQuery(url, login) : url;
	}
	const base = deliveryNetwork() ?? server;
	const address = addressBelow(base, url);
	return protectsFiles && isWithin(address, base) ? withQuery(address, login) : address;
}

/** Whether the workspace itself keeps what lies there, or its delivery network for it. */
export function isOfWorkspace(address: string, server: string): boolean {
	const cdn = deliveryNetwork();
	return isWithin(address, server) || (!!cdn && isWithin(address, cdn));
}

const deliveryNetwork = () => cdnAddress(store.getState().settings.CDN_PREFIX);

function isWithin(address: string, base: string): boolean {
	const inner = parseAddress(address);
	const outer = parseAddress(base);
	if (!inner || inner.origin !== outer?.origin) return false;
	return `${inner.pathname}/`.startsWith(outer.pathname.replace(/\/*$/, '/'));
}

function withQuery(address: string, parameters: Record<string, string>): string {
	const url = new URL(address);
	for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);
	return url.href;
}

/**
 * A picture that a message names, by a web address or by its path on the workspace. There it is asked for with the user's
 * login, whatever the workspace does with its files.
 */
export function pictureAddress(
	picture: string,
	server = '',
	{ id = '', token = '' }: { readonly id?: string; readonly token?: string } = {}
): string {
	if (/^https?:\/\//i.test(picture) || isImageBase64(picture)) return picture;
	const address = addressBelow(server, picture);
	// A path may lead out of the workspace's own folder.
	return isWithin(address, server) ? withQuery(address, { vq_uid: id, vq_token: token }) : address;
}
