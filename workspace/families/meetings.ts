/**
 * The page on which people meet, as a conference provider has one. It lies on a site of its own and knows its visitors only
 * by their tickets. They see and hear each other directly; what their browsers have to agree on goes through here.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { idOf, type Visit } from '../records/conferences';
import { type Family, RawReply, type RestCall, type RestHandler } from '../server/family';
import { optionalText, record, text } from '../server/given';

const PAGE = join(__dirname, '..', 'media', 'meeting.html');

const page: RestHandler = async () => new RawReply('text/html; charset=utf-8', await readFile(PAGE));

export const meetings: Family = {
	rest: {
		'GET /meeting-:id': page,
		/** Where the page goes when it is over. Apps that show it leave then. */
		'GET /meeting-:id/close': page,
		'POST /meeting-:id/enter': visiting(({ records }, visit) => ({
			name: visit.name,
			others: records.conferences.enter(visit).map(other => ({ id: idOf(other), name: other.name }))
		})),
		'POST /meeting-:id/news': visiting(async ({ records }, visit) => ({
			news: await records.conferences.nextNews(visit)
		})),
		'POST /meeting-:id/tell': visiting(({ records, given }, visit) => {
			const to = optionalText(given, 'to');
			const news = { ...record(given, 'news'), from: idOf(visit), name: visit.name };
			for (const other of records.conferences.present(visit.conference)) {
				if (other !== visit && (!to || idOf(other) === to)) records.conferences.send(other, news);
			}
			return {};
		}),
		'POST /meeting-:id/leave': visiting(({ records }, visit) => {
			records.conferences.leave(visit);
			return {};
		})
	}
};

type Answer = Record<string, unknown> | Promise<Record<string, unknown>>;

function visiting(handler: (call: RestCall, visit: Visit) => Answer): RestHandler {
	return call => handler(call, call.records.conferences.visit(text(call.given, 'ticket')));
}
