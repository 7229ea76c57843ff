/** The workspace's own web pages and their pictures. Anybody may read them. */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import mime from 'mime';
import { findPage } from '../records/pages';
import { type Family, picture, RawReply } from '../server/family';
import { Refusal } from '../server/refusal';

export const pages: Family = {
	rest: {
		'GET /pages/:name': async ({ path: { name = '' } }) => {
			const page = findPage(name);
			if (page) return new RawReply('text/html; charset=utf-8', html(page));
			const type = mime.getType(name) ?? '';
			if (!type.startsWith('image/') || !/^[\w-]+\.\w+$/.test(name)) throw new Refusal('not-found', 'Not found', 404);
			try {
				return picture(type, await readFile(join(__dirname, '..', 'media', name)));
			} catch {
				throw new Refusal('not-found', 'Not found', 404);
			}
		}
	}
};

const html = ({ title, description = '' }: { title: string; description?: string }) =>
	`<!doctype html><meta charset="utf-8"><title>${title}</title><h1>${title}</h1><p>${description}</p>`;
