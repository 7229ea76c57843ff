/**
 * A list that a workspace gives page by page. It has no gaps and no doubles, also when rows go or come while it is being
 * read, and an answer that comes too late changes nothing.
 */
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import log from '@/lib/log';

interface Row {
	readonly _id: string;
}

interface PagesState<Item> {
	readonly items: readonly Item[];
	readonly isLoading: boolean;
	/** There are no further pages. */
	readonly isComplete: boolean;
	/** The last page couldn't be had. Whoever wants it calls `loadMore` again. */
	readonly hasFailed: boolean;
	/** How many rows the whole list has, if the workspace says so. */
	readonly total?: number;
}

/** The rows from a place on, and what is known of those behind them. Without any of it a short page is the last. */
interface Page<Item> {
	readonly items: readonly Item[];
	/** How many rows there are in the whole list, if the workspace says so. */
	readonly total?: number;
	readonly isLast?: boolean;
}

/** Gives the rows from this place on, at most a page of them. */
type LoadPage<Item> = (offset: number) => Promise<readonly Item[] | Page<Item>>;

/**
 * Loads the first page at once, unless `isWaiting`. Give `load` a stable identity, such as `useCallback` has, which changes
 * with what is asked for: then the list begins anew.
 */
export function usePages<Item extends Row>(load: LoadPage<Item>, pageSize: number, isWaiting = false) {
	const pages = useMemo(() => new Pages(load, pageSize), [load, pageSize]);
	const state = useSyncExternalStore(pages.subscribe, pages.read);
	useEffect(() => {
		if (!isWaiting) pages.loadMore();
	}, [pages, isWaiting]);
	useEffect(() => pages.stop, [pages]);
	return { ...state, pages };
}

export class Pages<Item extends Row> {
	private state: PagesState<Item> = { items: [], isLoading: false, isComplete: false, hasFailed: false };
	/** Where the next page begins. */
	private next = 0;
	/** Where the last page began that had something new. */
	private news = 0;
	/** How many rows there were at the last answer that told it. */
	private total = 0;
	/** Only the answer to the latest question counts. */
	private question = 0;
	/** The first page was asked for again and hasn't come. */
	private isRereading = false;
	/** Rows have moved since that question. */
	private isOutdated = false;
	private readonly listeners = new Set<() => void>();

	constructor(
		private readonly load: LoadPage<Item>,
		private readonly pageSize: number
	) {}

	readonly read = (): PagesState<Item> => this.state;

	readonly subscribe = (listener: () => void): (() => void) => {
		this.listeners.add(listener);
		return () => this.listeners.delete(listener);
	};

	readonly loadMore = (): void => {
		if (this.state.isLoading) return;
		// The rows may have been read anew when it failed, whether there were more of them or not.
		if (this.isRereading) this.reload();
		else if (!this.state.isComplete) void this.ask(this.next, this.state.items);
	};

	/** For a list that has come to its end. It does so again at each drawing, so a page that failed waits for `loadMore`. */
	readonly reachEnd = (): void => {
		if (!this.state.hasFailed) this.loadMore();
	};

	/** Reads the first page again. Until it is there the old rows stay. */
	readonly reload = (): void => void this.ask(0, []);

	/** For rows that have come or gone elsewhere: those behind them have moved, perhaps over the border of a page. */
	readonly rowsMoved = (): void => {
		const { isComplete, isLoading } = this.state;
		// Where rows move faster than answers come, dropping those would leave the list empty.
		this.isOutdated = isLoading;
		if (isLoading) return;
		if (this.next <= this.pageSize) {
			this.reload();
			return;
		}
		// That page may have come after they had moved: then the gap is before it.
		this.goOnFrom(Math.min(this.next, this.news - this.pageSize));
		if (!isComplete) return;
		this.change({ isComplete: false });
		this.loadMore();
	};

	/** For a row that the user has taken out of the list. */
	readonly remove = (id: string): void => {
		const items = this.state.items.filter(({ _id }) => _id !== id);
		if (items.length === this.state.items.length) return;
		this.total--;
		this.change({ items });
		this.news--;
		this.goOnFrom(this.next - 1);
	};

	readonly update = (id: string, changes: Partial<Item>): void =>
		this.change({ items: this.state.items.map(item => (item._id === id ? { ...item, ...changes } : item)) });

	/** Nobody waits for an answer any more. */
	readonly stop = (): void => {
		this.question++;
		this.change({ isLoading: false });
	};

	/** A page that is on its way was asked for from the wrong place. */
	private goOnFrom(offset: number): void {
		this.next = Math.max(0, offset);
		if (this.state.isLoading) void this.ask(this.next, this.state.items);
	}

	private async ask(offset: number, before: readonly Item[]): Promise<void> {
		const question = ++this.question;
		this.isOutdated = false;
		this.isRereading = !offset && this.state.items.length > 0;
		this.change({ isLoading: true, hasFailed: false });
		try {
			const answer = await this.load(offset);
			if (question !== this.question) return;
			this.isRereading = false;
			const { items: page, total, isLast }: Page<Item> = 'items' in answer ? answer : { items: answer };
			const gone = offset && total !== undefined ? this.total - total : 0;
			this.total = total ?? 0;
			// The rows behind those that somebody has taken out of the list have moved up, some perhaps past this page.
			if (gone > 0) return void this.ask(Math.max(0, offset - gone), before);
			const known = new Set(before.map(({ _id }) => _id));
			const added = page.filter(({ _id }) => !known.has(_id) && known.add(_id));
			this.next = offset + page.length;
			if (added.length) this.news = offset;
			const isEnd = total === undefined ? page.length < this.pageSize : !page.length || this.next >= total;
			const isComplete = isLast ?? isEnd;
			this.change({ items: [...before, ...added], isLoading: false, isComplete, total });
			if (this.isOutdated) this.rowsMoved();
			// Nothing new shows, so no scroll would ask for more.
			if (!added.length) this.loadMore();
		} catch (error) {
			if (question !== this.question) return;
			log(error);
			// Whoever sees the old rows has to know that there may be others.
			this.change({ isLoading: false, hasFailed: true, isComplete: this.state.isComplete && !this.isRereading });
		}
	}

	private change(changes: Partial<PagesState<Item>>): void {
		this.state = { ...this.state, ...changes };
		for (const listener of this.listeners) listener();
	}
}
