import { findNativeModule } from '../nativeModule';

/** Our own module in `modules/web-cookies`: the cookies that all web views share. */
const store = findNativeModule<{ set(address: string, cookie: string): void }>('WebCookies');

/** Web pages of this site find the cookies until the returned function is called, and a day at the longest. */
export function shareCookies(site: string, cookies: Readonly<Record<string, string>>): () => void {
	const write = (age: number) => {
		for (const [name, value] of Object.entries(cookies)) {
			store?.set(site, `${name}=${encodeURIComponent(value)}; Path=/; Max-Age=${age}`);
		}
	};
	write(24 * 60 * 60);
	return () => write(0);
}
