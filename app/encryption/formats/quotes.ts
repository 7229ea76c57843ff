/**
 * A quote is a link to a message at the head of a text. Where the workspace can't read the text, each member's client looks
 * the quoted messages up.
 */
import { getMessageById, getThreadMessageById } from '@/database/lookups/messages';
import { copyFields } from '@/database/models/columns';
import type { Attachment, EncryptedContent, Person, Translation } from '@/database/models/values';
import { isOfWorkspace } from '@/helpers/attachmentUrl';
import { normalizeAttachments } from '@/helpers/receivedAttachments';
import { getAvatarURL } from '@/lib/addresses/avatarUrl';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { sleep } from '@/lib/waits/sleep';
import { withLimit } from '@/lib/waits/withLimit';
import { getSingleMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { RoomKeyring } from '../roomKey';

/** Of quotes within quotes. A long chain would make each message as large as all before it. */
const DEEPEST_QUOTE = 3;

/** In one message, with those within its quotes. A few messages full of links to each other would never come to an end. */
const MOST_QUOTES = 50;

/** In milliseconds. A message shows without a quote that takes longer, which joins it when it has come. */
const PATIENCE = 3000;
/** The list of rooms shows no quotes, and all of it would wait. */
const BRIEF_PATIENCE = 200;

/** Where a text stands when it is itself quoted. */
export interface Quoting {
	/** The ids of the messages that lead to the text, the outermost first. None of them is quoted again. */
	readonly path: readonly string[];
	/** All texts of the outermost message count down together. */
	readonly left: { count: number };
	/** The messages that have come along, by their ids. Most quotes are of one of them. */
	readonly page: ReadonlyMap<string, QuotedMessage>;
	readonly patience: number;
}

export const notQuoted = (page: Quoting['page'] = new Map()): Quoting => ({
	path: [],
	left: { count: MOST_QUOTES },
	page,
	patience: PATIENCE
});
export const inRoomsList = (): Quoting => ({ ...notQuoted(), patience: BRIEF_PATIENCE });

/** Reads a message as far as its room's keys are at hand. */
type Read = <Message extends QuotedMessage>(
	keyring: RoomKeyring,
	message: Message,
	quoting: Quoting
) => Promise<Message>;

interface QuotingText {
	readonly keyring: RoomKeyring;
	readonly text: string;
	/** The text's own message is the last of the path. */
	readonly quoting: Quoting;
	readonly read: Read;
}

/** What the text quotes, in its order. A message that can't be had is left out. */
export async function quotesOf(text: QuotingText): Promise<readonly Attachment[]> {
	if (text.quoting.path.length > DEEPEST_QUOTE) return [];
	const links = text.text.match(getMessageUrlRegex()) ?? [];
	const quotes = await Promise.all(links.map(link => quoteInTime(link, text)));
	return quotes.filter(quote => quote !== undefined);
}

/** Finds addresses, as other clients do. */
export const getMessageUrlRegex = (): RegExp =>
	/[A-Za-z]{3,9}:\/\/(?:[-;:&=+$,\w]+@)?[-A-Za-z0-9.]+:?\d*(?:\/[-+=!:~%/.@,\w]*)?\??(?:[-+=&!:;%@/.,\w]+)?(?:#[^\s)]+)?/g;

async function quoteInTime(link: string, text: QuotingText): Promise<Attachment | undefined> {
	const { path, patience } = text.quoting;
	const quoting = quoteAt(link, text);
	const [id = ''] = path;
	// What is quoted within a quote comes with that, or not at all.
	if (path.length > 1) return quoting;
	const quote = await withLimit(
		quoting.then(quote => ({ quote })),
		patience
	);
	if (quote) return quote.quote;
	void quoting.then(late => late && addQuote(id, late, text.keyring.workspace)).catch(log);
	return undefined;
}

/** The message may be about to be stored. */
const STORING = [0, 1000, 5000];

async function addQuote(id: string, quote: Attachment, { database }: ConnectedWorkspace): Promise<void> {
	for (const pause of STORING) {
		await sleep(pause);
		const isAdded = await database.write(async () => {
			const copies = [await getMessageById(id, null, database), await getThreadMessageById(id, database)];
			const rows = copies.filter(row => row && (row.t !== E2E_MESSAGE_TYPE || row.e2e === E2E_STATUS.DONE));
			for (const row of rows) {
				const attachments = row?.attachments ?? [];
				const others = attachments.filter(one => !isWordless(one) || one.message_link !== quote.message_link);
				if (others.some(({ message_link }) => message_link === quote.message_link)) continue;
				await row?.update(() => copyFields(row, { attachments: [...others, quote] }));
			}
			return rows.length > 0;
		});
		if (isAdded) return;
	}
}

/** What workspaces make of an encrypted message that is quoted in an open text. */
export const isWordless = ({ message_link, text, attachments }: Attachment): boolean =>
	!!message_link && !text && !attachments?.length;

async function quoteAt(link: string, { keyring, quoting, read }: QuotingText): Promise<Attachment | undefined> {
	const { workspace } = keyring;
	const id = idIn(link, workspace);
	if (!id || quoting.path.includes(id) || quoting.left.count-- <= 0) return undefined;
	try {
		const known = quoting.page.get(id) ?? (await storedMessage(id, workspace));
		const quoted = known ?? (await fetchMessage(id, workspace));
		return quoted && createQuoteAttachment(await opened(quoted, keyring, quoting, read), link, workspace);
	} catch (error) {
		log(error);
		return undefined;
	}
}

/** The workspace would learn a word of the text if that looked like the id of a message in somebody else's address. */
function idIn(link: string, { server, settings: { Site_Url } }: ConnectedWorkspace): string | null {
	const isOwn = isOfWorkspace(link, server) || (typeof Site_Url === 'string' && isOfWorkspace(link, Site_Url));
	return isOwn ? new URL(link).searchParams.get('msg') : null;
}

export interface QuotedMessage {
	readonly _id?: string;
	readonly rid?: string;
	readonly msg?: string | null;
	readonly t?: string | null;
	readonly e2e?: string | null;
	readonly u?: Person | null;
	readonly alias?: string | null;
	readonly ts?: Date | string | number;
	readonly attachments?: readonly Attachment[] | null;
	readonly translations?: Attachment['translations'] | readonly Translation[] | null;
	readonly content?: EncryptedContent | null;
}

async function storedMessage(id: string, { database }: ConnectedWorkspace): Promise<QuotedMessage | undefined> {
	const message = await getMessageById(id, null, database);
	return message ? { ...message.asPlain(), _id: id, rid: message.subscription.id ?? undefined } : undefined;
}

async function fetchMessage(id: string, workspace: ConnectedWorkspace): Promise<QuotedMessage | undefined> {
	const { message } = await workspace.aside(() => getSingleMessage(id, workspace));
	if (message?.t !== E2E_MESSAGE_TYPE) return message;
	// Whatever it claims, nobody has decrypted it yet, and so nobody can have translated it.
	const { translations: _, ...sent } = message;
	return { ...sent, e2e: E2E_STATUS.PENDING };
}

/** Without the key, the quote still says whose message it is. */
async function opened(
	message: QuotedMessage,
	keyring: RoomKeyring,
	quoting: Quoting,
	read: Read
): Promise<QuotedMessage> {
	if (message.t !== E2E_MESSAGE_TYPE) return message;
	const { rid = keyring.roomId } = message;
	// It may come from another room.
	const ownKeyring = rid === keyring.roomId ? keyring : await keyring.ofRoom(rid);
	const quoted = ownKeyring ? await read(ownKeyring, message, quoting) : message;
	return quoted.e2e === E2E_STATUS.DONE ? quoted : { ...message, msg: '', attachments: [] };
}

export function createQuoteAttachment(
	message: QuotedMessage,
	link: string,
	{ server, version }: ConnectedWorkspace
): Attachment {
	const { msg, t, u, alias, ts, attachments, translations } = message;
	return {
		text: msg ?? undefined,
		...(translations && { translations: byLanguage(translations) }),
		message_link: link,
		author_name: alias || u?.username,
		author_icon: getAvatarURL({
			avatar: u?.username && `/avatar/${u.username}`,
			type: t ?? undefined,
			userId: u?._id,
			server,
			serverVersion: version
		}),
		attachments: asSent(attachments ?? [], DEEPEST_QUOTE - 1),
		ts
	};
}

/** Stored messages have a list of them. */
const byLanguage = (translations: NonNullable<QuotedMessage['translations']>): Attachment['translations'] =>
	isList(translations)
		? Object.fromEntries(translations.map(({ language, value }) => [language, value]))
		: translations;

const isList = (value: unknown): value is readonly unknown[] => Array.isArray(value);

/** Without what this device has done with the files, and without quotes that nobody would read. */
const asSent = (attachments: readonly Attachment[], depth: number): readonly Attachment[] =>
	normalizeAttachments(attachments)
		.filter(({ message_link }) => !message_link || depth > 0)
		.map(attachment => ({
			...attachment,
			...(attachment.encryption && { e2e: E2E_STATUS.PENDING }),
			attachments: asSent(attachment.attachments ?? [], depth - 1)
		}));
