import { type Collection, Q } from '@nozbe/watermelondb';
import { type RefObject, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { findOrNull } from '@/database/lookups/findOrNull';
import { activeDatabase } from '@/database/manager';
import type { Message } from '@/database/models/workspace/Message';
import type { Thread } from '@/database/models/workspace/Thread';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { debounce } from '@/lib/waits/debounce';
import { useWorkspace } from '@/server/useWorkspace';
import { isLoaderType, MESSAGE_TYPE_ANY_LOAD, MessageTypeLoad } from '@/services/messages/history/loaderRows';
import { followReader, isReadingOlder } from '@/services/messages/reading/readingOlder';
import { whenSeen } from '@/services/messages/reading/whenSeen';
import { messagesStatus } from '@/services/messages/status';
import { readThread } from '@/services/messages/threads/readThread';
import { isNewerLoader, raiseOrRelease } from './anchor';

/** How many rows more each query takes. */
export const QUERY_SIZE = 50;
const READING_DELAY = 1000;

/** Before the database has answered. */
const UNKNOWN: readonly MessageRow[] = [];

export type MessageRow = Message | ThreadMessage | Thread;

export interface MessagesQuery {
	readonly rid: string;
	/** The thread that is shown, if any. */
	readonly tmid?: string;
	/** The types of system messages that nobody wants to see here. */
	readonly hideSystemMessages: readonly string[];
	/** Whether the room shows the replies of its threads, too. */
	readonly showMessageInMainThread: boolean;
}

/**
 * The part of a room or a thread that its list shows, newest first, as the database holds it. It grows by a page at
 * either end.
 */
export function useMessages(
	{ rid, tmid, hideSystemMessages, showMessageInMainThread }: MessagesQuery,
	/** The user reads older messages, which newer ones must not push out of the list. */
	isReading: RefObject<boolean>
) {
	const [rows, setRows] = useState<readonly MessageRow[]>(UNKNOWN);
	/** The next older message, by which the oldest row in the list knows its day and its group. */
	const [before, setBefore] = useState<MessageRow>();
	/** Up to when the list reaches, in milliseconds; without it up to the newest message. */
	const [highTs, setBound] = useState<number>();
	const latestBound = useRef<number>(undefined);
	/** The same for the rows that are shown: those of a new end take a moment to come. */
	const [shownBound, setShownBound] = useState<number>();
	const rowCount = useRef(0);
	/** When the oldest row in the list was written. */
	const oldest = useRef<Date>(undefined);
	const live = useRef<{ unsubscribe(): void }>(undefined);
	const messagesIds = useRef<readonly string[]>([]);
	const markRead = useMarkThreadRead(tmid);

	const reachUpTo = useCallback((bound: number | undefined) => {
		latestBound.current = bound;
		setBound(bound);
	}, []);

	const goOn = useCallback(
		async (bound: number) => {
			const next = await findNextBound(rid, bound);
			// A query that is new but ends at the same time changes nothing, and the list asks only once for each end.
			if (latestBound.current !== bound) return;
			// What is on screen stays in the list.
			rowCount.current += next.added;
			reachUpTo(next.bound);
		},
		[rid, reachUpTo]
	);

	const showRows = useCallback(async () => {
		live.current?.unsubscribe();
		rowCount.current = Math.max(rowCount.current, QUERY_SIZE);
		const query = { rid, tmid, hideSystemMessages, showMessageInMainThread, highTs, count: rowCount.current };
		// Taken at once, so that an earlier call that is still looking for its thread gives up.
		const handle = { unsubscribe() {} };
		live.current = handle;
		const database = activeDatabase();
		const parent = tmid ? await findThreadHead(tmid, database) : null;
		if (live.current !== handle) return;
		let endsAtGap = false;
		live.current = observe(database, query, emitted => {
			const shown = emitted.slice(0, query.count);
			const end = shown.at(-1)?.ts;
			// So much has come in that rows at the old end, perhaps those in sight, would drop out. The list takes more first.
			if (isReading.current && oldest.current && end && end > oldest.current && emitted.length > query.count) {
				rowCount.current += QUERY_SIZE;
				showRows().catch(log);
				return;
			}
			const show = () => {
				oldest.current = end;
				setRows(parent ? [...shown, parent] : shown);
				setShownBound(highTs);
				// Nothing comes before a thread's first message. The row of a gap loads by itself where the list ends, and knows
				// by this that it does.
				setBefore(parent || isLoaderType(shown.at(-1)?.t) ? undefined : emitted[query.count]);
			};
			markRead();
			const hasClosedGap = endsAtGap && !endsWithGap(emitted);
			endsAtGap = endsWithGap(emitted);
			// Without the row that stood for the gap the list would move, until the messages in its place come in as well.
			if (highTs !== undefined && hasClosedGap) goOn(highTs).catch(show);
			else show();
		});
	}, [rid, tmid, hideSystemMessages, showMessageInMainThread, highTs, markRead, goOn, isReading]);

	useEffect(() => {
		showRows().catch(log);
		return () => {
			live.current?.unsubscribe();
			live.current = undefined;
		};
	}, [showRows]);

	const fetchMessages = useCallback(() => {
		rowCount.current += QUERY_SIZE;
		return showRows();
	}, [showRows]);

	// A thread's first message comes without the filter of the query.
	const messages = useMemo(
		() => (hideSystemMessages.length ? rows.filter(({ t }) => !t || !hideSystemMessages.includes(t)) : rows),
		[rows, hideSystemMessages]
	);
	useLayoutEffect(() => {
		messagesIds.current = messages.map(({ id }) => id);
	}, [messages]);

	/** Lets the list grow up to this message, if it is stored. */
	async function reachMessage(messageId: string): Promise<void> {
		const query = { rid, tmid, hideSystemMessages, showMessageInMainThread, highTs };
		const needed = await countUpTo(messageId, query);
		if (needed <= rowCount.current) return;
		// Some of those before it show as well.
		rowCount.current = needed + QUERY_SIZE;
		await showRows();
	}

	const setHighTs = useCallback(
		(bound: number | undefined) => {
			rowCount.current = 0;
			oldest.current = undefined;
			reachUpTo(bound);
		},
		[reachUpTo]
	);

	/** Lets a list that ends before the newest message go on from there, unless it ends at a gap. */
	async function fetchNewerMessages(): Promise<void> {
		const isShown = highTs !== undefined && shownBound === highTs;
		if (isShown && rows.length && !endsWithGap(rows)) await goOn(highTs);
	}

	return {
		messages,
		isEmpty: !messages.length && rows !== UNKNOWN,
		before,
		messagesIds,
		fetchMessages,
		fetchNewerMessages,
		reachMessage,
		highTs,
		setHighTs,
		/** The rows may end before the newest message. */
		isAnchored: shownBound !== undefined
	};
}

const endsWithGap = ([newest]: readonly MessageRow[]): boolean => !!newest && isNewerLoader(newest);

/** Leaves ordinary messages, which have no type, and the rows that load more. */
export const buildVisibleSystemTypesClause = (hidden: readonly string[]): Q.Clause[] =>
	hidden.length
		? [
				Q.or(
					Q.where('t', null),
					Q.where('t', Q.oneOf([...MESSAGE_TYPE_ANY_LOAD])),
					Q.and(...hidden.map(type => Q.where('t', Q.notEq(type))))
				)
			]
		: [];

interface BoundedQuery extends MessagesQuery {
	readonly highTs?: number;
}

function conditionsOf({ rid, tmid, hideSystemMessages, showMessageInMainThread, highTs }: BoundedQuery): Q.Clause[] {
	return [
		// A thread's replies have the thread in this column.
		Q.where('rid', tmid ?? rid),
		...buildVisibleSystemTypesClause(hideSystemMessages),
		...(highTs === undefined ? [] : [Q.where('ts', Q.lte(highTs))]),
		...(tmid || showMessageInMainThread ? [] : [Q.or(Q.where('tmid', null), Q.where('tshow', true))])
	];
}

function observe(
	database: WorkspaceDatabase,
	{ count, ...query }: BoundedQuery & { readonly count: number },
	show: (rows: readonly MessageRow[]) => void
): { unsubscribe(): void } {
	const clauses = [...conditionsOf(query), Q.sortBy('ts', Q.desc), Q.take(count + 1)];
	const showInOrder = (rows: readonly MessageRow[]) => show(inOrderOfWriting(rows));
	return query.tmid
		? database.get(THREAD_MESSAGES_TABLE).query(clauses).observe().subscribe(showInOrder)
		: database.get(MESSAGES_TABLE).query(clauses).observe().subscribe(showInOrder);
}

/**
 * A message that arrives gets the workspace's time, which is later than that of those written after it and still on their
 * way. They will stand after it, and do so at once.
 */
export function inOrderOfWriting<Row extends Pick<MessageRow, 'status' | 'u'>>(rows: readonly Row[]): readonly Row[] {
	const author = rows.find(({ status }) => status === messagesStatus.TEMP)?.u?._id;
	if (author === undefined) return rows;
	const arrived = rows.findIndex(({ status, u }) => status === messagesStatus.SENT && u?._id === author);
	const isOvertaken = (row: Row, place: number) => row.status === messagesStatus.TEMP && place > arrived;
	if (arrived < 0 || !rows.some(isOvertaken)) return rows;
	return [
		...rows.slice(0, arrived),
		...rows.filter(isOvertaken),
		...rows.slice(arrived).filter((row, place) => !isOvertaken(row, arrived + place))
	];
}

async function findThreadHead(tmid: string, database: WorkspaceDatabase): Promise<Thread | Message | null> {
	return (await findOrNull(database.get(THREADS_TABLE), tmid)) ?? findOrNull(database.get(MESSAGES_TABLE), tmid);
}

/** How many rows a list needs to hold this message. */
async function countUpTo(messageId: string, query: BoundedQuery): Promise<number> {
	const database = activeDatabase();
	const table = query.tmid ? database.get(THREAD_MESSAGES_TABLE) : database.get(MESSAGES_TABLE);
	const message = await findOrNull<Message | ThreadMessage>(table as Collection<Message | ThreadMessage>, messageId);
	if (!message) return 0;
	return table.query(...conditionsOf(query), Q.where('ts', Q.gte(message.ts.getTime()))).fetchCount();
}

/** The list goes on up to the newest gap, or without one by a page at a time. */
async function findNextBound(rid: string, bound: number): Promise<{ readonly bound?: number; readonly added: number }> {
	const messages = activeDatabase().get(MESSAGES_TABLE);
	const newer = (...clauses: Q.Clause[]) => messages.query(Q.where('rid', rid), Q.where('ts', Q.gt(bound)), ...clauses);
	const gaps = await newer(Q.where('t', MessageTypeLoad.NEXT_CHUNK), Q.sortBy('ts', Q.desc), Q.take(1)).fetch();
	const raised = raiseOrRelease(gaps, bound);
	if (raised !== undefined) return { bound: raised, added: await newer(Q.where('ts', Q.lte(raised))).fetchCount() };
	const page = await newer(Q.sortBy('ts'), Q.take(QUERY_SIZE)).fetch();
	return { bound: page.length < QUERY_SIZE ? undefined : page.at(-1)?.ts.getTime(), added: page.length };
}

function useMarkThreadRead(tmid: string | undefined): () => void {
	const workspace = useWorkspace();
	const forget = useRef(() => {});
	const stopTelling = useRef(() => {});
	const mark = useMemo(
		() =>
			debounce(() => {
				forget.current();
				if (!tmid || isReadingOlder(tmid)) return;
				forget.current = whenSeen(() => {
					stopTelling.current();
					stopTelling.current = readThread(tmid, workspace);
				});
			}, READING_DELAY),
		[tmid, workspace]
	);
	useEffect(() => {
		const stopFollowing = tmid && followReader(tmid, readsOlder => !readsOlder && mark());
		return () => {
			if (stopFollowing) stopFollowing();
			mark.stop();
			forget.current();
		};
	}, [mark, tmid]);
	return mark;
}
