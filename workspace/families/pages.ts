/** The workspace's own web pages and their pictures. Anybody may read them. */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import mime from 'mime';
import { findPage } from '../records/pages';
import { type Family, picture } from '../server/family';
import { html, webPage } from '../server/markup';
import { Refusal } from '../server/refusal';

export const pages: Family = {
	rest: {
		'GET /terms-of-service': () =>
			webPage(
				'Terms of service',
				html`<p>This workspace is for trying the app out. It forgets everything when it ends, so keep nothing here that you need.</p>`
			),
		'GET /privacy-policy': () =>
			webPage('Privacy policy', html`<p>What you write here stays on the machine that runs this workspace.</p>`),
		'GET /pages/:name': async ({ path: { name = '' } }) => {
			// Pages come before pictures: a name is tried as a file only when no page has it.
			const page = findPage(name);
			if (page) return webPage(page.title, html`<p>${page.description ?? ''}</p>`);
			const type = mime.getType(name) ?? '';
			// The pattern allows one dot and no slash, so the path below stays inside the media
			// folder: 'logo.png' passes, '../logo.png' doesn't.
			if (!type.startsWith('image/') || !/^[\w-]+\.\w+$/.test(name)) throw new Refusal('not-found', 'Not found', 404);
			try {
				// The `await` has to stay inside the `try`; a bare promise would fail after the
				// `catch` is left.
				return picture(type, await readFile(join(__dirname, '..', 'media', name)));
			} catch {
				// A file that can't be read looks the same as an unknown name.
				throw new Refusal('not-found', 'Not found', 404);
			}
		}
	}
};
