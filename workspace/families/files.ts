/** Sending files into rooms, in one step or in two, and reading them again. */
import { canSee, requireMembership, requireRight, requireVoice, visibleRoom } from '../records/access';
import { addressOf, messageWith, type StoredFile } from '../records/files';
import { sizeOfPicture } from '../records/pictures';
import { post } from '../records/posting';
import { messageFor } from '../records/readState';
import { authorOf } from '../records/rooms';
import { type Family, RawReply, type RestCall, type SignedIn, signedIn } from '../server/family';
import { optionalRecord, optionalText } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { forEachKind } from './roomCalls';

/** Only these may open in the browser by themselves; a page or a drawing could carry a script. */
const SHOWN = /^(image\/(png|jpe?g|gif|webp)|audio\/.*|video\/.*|application\/pdf|text\/plain)$/;

/**
 * An upload has two halves: 'store' checks and keeps the file, and a message makes it visible in
 * the room. 'rooms.upload' does both in one call, while 'rooms.media' does the first and
 * 'rooms.mediaConfirm' the second. Until the message exists, the file is missing from the room's
 * list.
 */
export const files: Family = {
	rest: {
		/** The only way before 6.10.0: the file comes with its message. */
		'POST rooms.upload/:rid': signedIn(call => {
			const { records, person, given } = call;
			// Storing comes first because it holds all the checks. If it refuses, no message is
			// posted.
			const file = store(call);
			const message = post(records, visibleRoom(records, person, file.rid), person, {
				msg: optionalText(given, 'msg') ?? '',
				...threadOf(given),
				...messageWith(file, optionalText(given, 'description'))
			});
			return { message: messageFor(records, person, message) };
		}),
		'POST rooms.media/:rid': signedIn(call => {
			const file = store(call);
			return { file: { _id: file._id, url: addressOf(file) } };
		}),
		'POST rooms.mediaConfirm/:rid/:fileId': signedIn(({ records, person, given, path }) => {
			const room = visibleRoom(records, person, path.rid ?? '');
			const file = records.files.find(path.fileId ?? '');
			// A file that doesn't exist, one from another room and one of another person get the
			// same answer, so the caller doesn't learn which it was.
			if (!file || file.rid !== room._id || file.u._id !== person._id) {
				throw new Refusal('invalid-file', 'The file was not found');
			}
			// A client that never heard the answer asks again.
			const known = records.messages.of(room._id).find(message => message.file?._id === file._id);
			if (known) return { message: messageFor(records, person, known) };
			// Checked again although the upload did so too, since the right to speak may have been
			// lost between the two steps.
			requireVoice(records, person, room);
			// With sealed content the message names the file only by id, name and type, and the
			// description is left aside. Without it, messageWith builds the message from the
			// stored file.
			const content = optionalRecord(given, 'content');
			const message = post(records, room, person, {
				msg: optionalText(given, 'msg') ?? '',
				...threadOf(given),
				...(content
					? { t: 'e2e', content, file: { _id: file._id, name: file.name, type: file.type } }
					: messageWith(file, optionalText(given, 'description')))
			});
			return { message: messageFor(records, person, message) };
		}),
		...forEachKind('GET', 'files', ({ records, room, given }) => {
			// What was called off before it was confirmed belongs to no message.
			const sent = new Set(records.messages.of(room._id).map(({ file }) => file?._id));
			const { page, place } = pageOf(
				records.files.of(room._id).filter(({ _id }) => sent.has(_id)),
				given
			);
			return { files: page.map(listed), ...place };
		}),
		'GET /file-upload/:id/:name': ({ records, person, path, range }) => {
			const file = records.files.find(path.id ?? '');
			const room = file && records.rooms.find(file.rid);
			if (!file || !room) throw new Refusal('not-found', 'Not found', 404);
			// With the protection off, the address alone is enough to read a file. With it on, the
			// reader must be able to see the room, and a missing login fails that too.
			if (records.settings.isOn('FileUpload_ProtectFiles') && !canSee(records, person, room)) {
				throw new Refusal('forbidden', 'Forbidden', 403);
			}
			return contentOf(file, range);
		}
	}
};

function listed(file: StoredFile) {
	// Takes the content out, so that a list of files doesn't carry all their bytes.
	const { data: _, u, ...known } = file;
	const url = addressOf(file);
	return { ...known, url, path: url, userId: u._id, user: u };
}

/**
 * Gives an empty object instead of an undefined 'tmid', so that spreading it adds no field to a
 * message outside a thread.
 */
const threadOf = (given: RestCall['given']) => {
	const tmid = optionalText(given, 'tmid');
	return tmid ? { tmid } : {};
};

/**
 * Access, the setting and the right are checked before the file itself, so somebody who may not
 * send learns nothing about limits or types. Nothing is kept until all checks have passed.
 */
function store({ records, person, given, path, files: sent }: SignedIn<RestCall>): StoredFile {
	const room = visibleRoom(records, person, path.rid ?? '');
	requireMembership(records, person, room);
	requireVoice(records, person, room);
	const { settings } = records;
	if (!settings.isOn('FileUpload_Enabled')) throw notAllowed();
	requireRight(records, person, room, 'mobile-upload-file');
	const [file] = sent;
	if (!file || sent.length > 1 || file.field !== 'file')
		throw invalidParameter("Just 1 file in the field 'file' is allowed");

	const largest = Number(settings.value('FileUpload_MaxFileSize'));
	// Zero, a negative number and a value that is no number all mean no limit, since none of them
	// is greater than 0. With a limit of 19, a file of 20 bytes is refused and one of 19 passes.
	if (largest > 0 && file.content.length > largest) {
		throw new Refusal('error-file-too-large', `File exceeds allowed size of ${largest} bytes`);
	}
	const text = optionalText(given, 'content');
	// What is encrypted has no type that could be checked.
	if (!text && !isTypeAllowed(String(settings.value('FileUpload_MediaTypeWhiteList') ?? ''), file.type)) {
		throw new Refusal('error-invalid-file-type', 'File type is not accepted');
	}
	// A file without a type gets the general binary one. For files that aren't images the
	// condition is false, and spreading false adds nothing; the same goes for a missing 'content'.
	return records.files.add({
		name: file.name,
		type: file.type || 'application/octet-stream',
		rid: room._id,
		u: authorOf(person),
		data: file.content,
		...(file.type.startsWith('image/') && sizeOfPicture(file.content)),
		...(text && { content: JSON.parse(text) as unknown })
	});
}

function isTypeAllowed(list: string, type: string): boolean {
	const allowed = list.replace(/\s/g, '').split(',').filter(Boolean);
	const [kind] = type.split('/');
	return !allowed.length || allowed.some(one => one === '*' || one === type || one === `${kind}/*`);
}

/** Players ask for the part that they need next. */
function contentOf({ data, type, name }: StoredFile, range?: string): RawReply {
	// Types outside SHOWN are sent as downloads, and 'nosniff' keeps the browser from guessing
	// another type than the one that was checked against it.
	const headers = {
		'Accept-Ranges': 'bytes',
		'Cache-Control': 'private, max-age=600',
		'Content-Disposition': `${SHOWN.test(type) ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(name)}`,
		'Content-Security-Policy': "default-src 'none'",
		'X-Content-Type-Options': 'nosniff'
	};
	// A missing header, 'bytes=-' and a list of several ranges all leave both ends empty, and the
	// whole file is sent with 200.
	const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range ?? '') ?? [];
	if (!from && !to) return new RawReply(type, data, 200, { ...headers, 'Content-Length': String(data.length) });

	// Without a first number, the second counts from the end: 'bytes=-500' of 2000 bytes starts at
	// 1500. If more is asked for than there is, the part starts at 0.
	const start = from ? Number(from) : Math.max(0, data.length - Number(to));
	// The last byte of 2000 is 1999, so 'bytes=1500-9999' ends there instead of failing.
	const end = from && to ? Math.min(Number(to), data.length - 1) : data.length - 1;
	// Reached when the start lies behind the last byte, as with 'bytes=2000-' for 2000 bytes, and
	// also for ends in the wrong order.
	if (start > end) throw new Refusal('range', 'Range Not Satisfiable', 416);
	const part = data.subarray(start, end + 1);
	return new RawReply(type, part, 206, {
		...headers,
		'Content-Range': `bytes ${start}-${end}/${data.length}`,
		'Content-Length': String(part.length)
	});
}
