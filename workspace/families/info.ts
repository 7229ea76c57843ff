/** What the workspace tells before anybody has signed in: its version, its clock and its pictures. */
import { type Family, picture, RawReply } from '../server/family';
import { signed } from '../server/signature';

const FAVICON =
	'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect width="64" height="64" rx="14" fill="#095ad2"/>' +
	'<path d="M16 20h32v20H30l-9 8v-8h-5z" fill="#fff"/></svg>';

export const info: Family = {
	rest: {
		'GET /api/info': ({ records: { version, supportedVersions: document } }) => ({
			version,
			...(document && { supportedVersions: { signed: typeof document === 'string' ? document : signed(document) } })
		}),
		'GET info': ({ records }) => ({ version: records.version, info: { version: records.version } }),
		'GET /_timesync': () => new RawReply('text/plain', String(Date.now())),
		'GET /assets/favicon.svg': () => picture('image/svg+xml', FAVICON),
		/** The logo in one of its sizes. */
		'GET /images/logo/:name': () => picture('image/svg+xml', FAVICON)
	}
};
