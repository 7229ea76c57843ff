/**
 * A quote is a link to a message at the head of a text. Where the workspace can't read the text, each member's client looks
 * the quoted messages up.
 */
import { getMessageById } from '@/database/lookups/messages';
import type { Attachment, EncryptedContent, Person } from '@/database/models/values';
import { isOfWorkspace } from '@/helpers/attachmentUrl';
import { normalizeAttachments } from '@/helpers/receivedAttachments';
import { getAvatarURL } from '@/lib/avatarUrl';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { getSingleMessage } from '@/server/messages';
import { store } from '@/store/holder';
import type { RoomKeyring } from '../roomKey';

/** Of quotes within quotes. A long chain would make each message as large as all before it. */
const DEEPEST_QUOTE = 3;

/** In one message, with those within its quotes. A few messages full of links to each other would never come to an end. */
const MOST_QUOTES = 50;

/** Where a text stands when it is itself quoted. */
export interface Quoting {
	/** The ids of the messages that lead to the text, the outermost first. None of them is quoted again. */
	readonly path: readonly string[];
	/** All texts of the outermost message count down together. */
	readonly left: { count: number };
}

export const notQuoted = (): Quoting => ({ path: [], left: { count: MOST_QUOTES } });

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
	const quotes = await Promise.all(links.map(link => quoteAt(link, text)));
	return quotes.filter(quote => quote !== undefined);
}

/** Finds addresses, as other clients do. */
export const getMessageUrlRegex = (): RegExp =>
	/[A-Za-z]{3,9}:\/\/(?:[-;:&=+$,\w]+@)?[-A-Za-z0-9.]+:?\d*(?:\/[-+=!:~%/.@,\w]*)?\??(?:[-+=&!:;%@/.,\w]+)?(?:#[^\s)]+)?/g;

async function quoteAt(link: string, { keyring, quoting, read }: QuotingText): Promise<Attachment | undefined> {
	const { workspace } = keyring;
	const id = idIn(link, workspace);
	if (!id || quoting.path.includes(id) || quoting.left.count-- <= 0) return undefined;
	try {
		const quoted = (await storedMessage(id, workspace)) ?? (await fetchMessage(id, keyring, quoting, read));
		return quoted && createQuoteAttachment(quoted, link, workspace);
	} catch (error) {
		log(error);
		return undefined;
	}
}

/** The workspace would learn a word of the text if that looked like the id of a message in somebody else's address. */
function idIn(link: string, { server }: ConnectedWorkspace): string | null {
	const { Site_Url } = store.getState().settings;
	const isOwn = isOfWorkspace(link, server) || (typeof Site_Url === 'string' && isOfWorkspace(link, Site_Url));
	return isOwn ? new URL(link).searchParams.get('msg') : null;
}

interface QuotedMessage {
	readonly _id?: string;
	readonly msg?: string | null;
	readonly t?: string | null;
	readonly e2e?: string | null;
	readonly u?: Person | null;
	readonly alias?: string | null;
	readonly ts?: Date | string | number;
	readonly attachments?: readonly Attachment[] | null;
	readonly translations?: unknown;
	readonly content?: EncryptedContent | null;
}

async function storedMessage(id: string, { database }: ConnectedWorkspace): Promise<QuotedMessage | undefined> {
	const message = await getMessageById(id, null, database);
	return message?.e2e === E2E_STATUS.DONE ? message.asPlain() : undefined;
}

async function fetchMessage(
	id: string,
	keyring: RoomKeyring,
	quoting: Quoting,
	read: Read
): Promise<QuotedMessage | undefined> {
	const { message } = await getSingleMessage(id, keyring.workspace);
	if (message?.t !== E2E_MESSAGE_TYPE) return message;
	// It may come from another room. Whatever it claims, nobody has decrypted it yet.
	const ownKeyring = message.rid === keyring.roomId ? keyring : await keyring.ofRoom(message.rid);
	const { translations: _, ...sent } = message;
	const quoted: QuotedMessage = { ...sent, e2e: E2E_STATUS.PENDING };
	const opened = ownKeyring ? await read(ownKeyring, quoted, quoting) : quoted;
	// Without the key, the quote still says whose message it is.
	return opened.e2e === E2E_STATUS.DONE ? opened : { ...quoted, msg: '', attachments: [] };
}

export function createQuoteAttachment(
	message: QuotedMessage,
	link: string,
	{ server }: ConnectedWorkspace
): Attachment {
	const { msg, t, u, alias, ts, attachments, translations } = message;
	return {
		text: msg ?? undefined,
		...('translations' in message && { translations: translations as Attachment['translations'] }),
		message_link: link,
		author_name: alias || u?.username,
		author_icon: getAvatarURL({
			avatar: u?.username && `/avatar/${u.username}`,
			type: t ?? undefined,
			userId: u?._id,
			server,
			serverVersion: store.getState().server.version ?? undefined
		}),
		attachments: asSent(attachments ?? [], DEEPEST_QUOTE - 1),
		ts
	};
}

/** Without what this device has done with the files, and without quotes that nobody would read. */
const asSent = (attachments: readonly Attachment[], depth: number): readonly Attachment[] =>
	normalizeAttachments(attachments)
		.filter(({ message_link }) => !message_link || depth > 0)
		.map(attachment => ({
			...attachment,
			...(attachment.encryption && { e2e: E2E_STATUS.PENDING }),
			attachments: asSent(attachment.attachments ?? [], depth - 1)
		}));
