/** The addresses of a conference, and where its pages may lead. */
import { parseAddress } from '@/lib/addresses/addresses';

/** The room's name, as its server knows it: the first part of the path. */
export const getRoomIdFromJitsiCallUrl = (url: string): string | undefined =>
	(/^https?:/.test(url) && parseAddress(url)?.pathname.split('/')[1]) || undefined;

const OPTIONS = ['config.disableDeepLinking=true', 'config.reducedUIEnabled=true', 'config.channelLastN=4'];

/** Who has asked for the camera sees in the app that it is on; that it is to stay off must reach the page. */
const CAMERA_ON = 'config.startWithVideoMuted=false';

export function callUrlOf(url: string): string {
	const { address, options } = takeApart(url);
	const own = options.filter(option => option !== CAMERA_ON);
	return `${address}#${[...own, ...OPTIONS].join('&')}`.replaceAll('"', "'");
}

/** For somebody without an account, where the workspace makes no such links. The user's own way in isn't given away. */
export function guestLinkOf(url: string, { audioOnly = false } = {}): string {
	const { address } = takeApart(url);
	const [place = '', query = ''] = address.split('?');
	const others = query.split('&').filter(part => part && !part.startsWith('jwt='));
	const options = [
		'config.prejoinPageEnabled=true',
		`config.subject=${encodeURIComponent('In a private conference')}`,
		'config.hideDisplayName=true',
		`userInfo.displayName=${encodeURIComponent('"Guest"')}`,
		...(audioOnly ? ['config.startWithVideoMuted=true'] : [])
	];
	return `${place}${others.length ? `?${others.join('&')}` : ''}#${options.join('&')}`;
}

function takeApart(url: string): { address: string; options: string[] } {
	const [address = '', ...rest] = url.split('#');
	return { address, options: rest.join('#').split('&').filter(Boolean) };
}

/** What a page's wish to go on to another address means: nothing, that somebody has to log in there, or the end. */
export function meaningOf(next: string, url: string): 'stays' | 'login' | 'end' {
	const address = /^https?:/.test(next) && parseAddress(next);
	// An empty page while the first one loads.
	if (!address) return 'stays';
	const room = getRoomIdFromJitsiCallUrl(url);
	// The room, or whatever it lies in, may be called "disclosure".
	const own = partsOf(parseAddress(url));
	const path = partsOf(address)
		.filter(part => !own.includes(part))
		.join('/');
	if (path.includes('auth-static')) return 'login';
	const isElsewhere = !!room && !decoded(next).includes(decoded(room));
	return isElsewhere || path.includes('close') ? 'end' : 'stays';
}

const partsOf = (address: URL | null): string[] => address?.pathname.split('/').map(decoded) ?? [];

function decoded(text: string): string {
	try {
		return decodeURIComponent(text);
	} catch {
		return text;
	}
}
