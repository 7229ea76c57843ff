/*
 * Drives `Pages` without React, against lists that change between question and answer. Most tests
 * use a server whose answers are released by hand, so that they can come late or out of order; the
 * others use mocked loads that settle by themselves. What counts is which rows are held, from
 * which offsets they were asked for, and whether the list knows its end.
 */
import { Pages } from './usePages';

const rows = (...ids: string[]) => ids.map(_id => ({ _id }));
/**
 * A timer runs only after the pending promise callbacks, so by then `ask` has dealt with the
 * answer and sent any question that follows from it.
 */
const settled = () => new Promise(resolve => setTimeout(resolve));

/** A server with these rows, which answers when the test says so. */
function server(...ids: string[]) {
	const answers: (() => void)[] = [];
	const asked: number[] = [];
	const load = (offset: number) => {
		asked.push(offset);
		// Cut when the question is asked, not when it is answered: a later change to `ids` doesn't
		// reach a page that is on its way.
		const page = rows(...ids.slice(offset, offset + 2));
		return new Promise<{ _id: string }[]>(resolve => answers.push(() => resolve(page)));
	};
	const pages = new Pages(load, 2);
	// Without an index this answers the latest question. Answering one a second time does nothing,
	// as its promise is settled.
	const answer = async (index = answers.length - 1) => {
		answers[index]?.();
		await settled();
	};
	const held = () =>
		pages
			.read()
			.items.map(({ _id }) => _id)
			.join('');
	return { ids, pages, asked, answer, held };
}

test('reads page after page until one is short', async () => {
	const { pages, asked, answer, held } = server('a', 'b', 'c', 'd');
	// The second `loadMore` of each round finds the first still loading and does nothing. The page
	// from 4 is empty and so the last, which leaves the fourth round without a question.
	for (let page = 0; page < 4; page++) {
		pages.loadMore();
		pages.loadMore();
		await answer();
	}
	expect([held(), asked, pages.read().isComplete]).toEqual(['abcd', [0, 2, 4], true]);
});

test('has no gap after a removal, also while a page is on its way', async () => {
	const { ids, pages, asked, answer, held } = server('a', 'b', 'c', 'd', 'e');
	pages.loadMore();
	await answer();
	pages.loadMore();
	ids.shift();
	// The next page now begins at 1 instead of 2, so it is asked for again at once. Answer 1, from
	// the old offset, would have brought 'd' and 'e' without 'c', and is dropped.
	pages.remove('a');
	await answer(1);
	expect(held()).toBe('b');
	await answer();
	expect([held(), asked]).toEqual(['bcd', [0, 2, 1]]);
});

test('has neither gap nor double when rows move over the border of a page', async () => {
	const { ids, pages, answer, held } = server('a', 'b', 'c', 'd', 'e', 'f');
	for (let page = 0; page < 2; page++) {
		pages.loadMore();
		await answer();
	}
	ids.shift();
	// The last new rows began at 2, so reading goes back one page, to 0. That page, 'bc', has
	// nothing new, and the list goes on by itself to 'de'. 'a' stays, since only `remove` or a
	// reload takes rows away.
	pages.rowsMoved();
	pages.loadMore();
	for (let page = 0; page < 2; page++) await answer();
	expect(held()).toBe('abcde');
});

test('has no gap when it hears of a removal only after the next page, which may be the last', async () => {
	const { ids, pages, answer, held } = server('a', 'b', 'c', 'd', 'e', 'f');
	for (let page = 0; page < 3; page++) {
		// Without 'a' the page from 4 is just 'f', and 'e' has slipped to 3, before it.
		// `rowsMoved` therefore goes back from 4 to 2 and finds 'e', which lands behind 'f'.
		if (page === 2) ids.shift();
		pages.loadMore();
		await answer();
	}
	expect([held(), pages.read().isComplete]).toEqual(['abcdf', true]);
	pages.rowsMoved();
	await answer();
	pages.loadMore();
	await answer();
	expect([held(), pages.read().isComplete]).toEqual(['abcdfe', true]);
});

test('goes on by itself over a page of rows that it has', async () => {
	const { ids, pages, asked, answer, held } = server('a', 'b', 'c');
	pages.loadMore();
	await answer();
	// The page from 2 is now 'ab', both known, so the one from 4 is asked for without another
	// `loadMore`.
	ids.unshift('x', 'y');
	pages.loadMore();
	await answer();
	await answer();
	expect([held(), asked]).toEqual(['abc', [0, 2, 4]]);
});

test('shows rows also while they move faster than answers come, and asks once more afterwards', async () => {
	const { pages, asked, answer, held } = server('a');
	pages.loadMore();
	// While a page loads, both calls only mark it as outdated; its rows still show, and a single
	// reload follows.
	pages.rowsMoved();
	pages.rowsMoved();
	await answer();
	expect([held(), asked]).toEqual(['a', [0, 0]]);
	await answer();
	expect([asked, pages.read().isLoading]).toEqual([[0, 0], false]);
});

test('reading anew replaces the rows once the answer is there, and drops a late one', async () => {
	const { ids, pages, answer, held } = server('a', 'b', 'c');
	pages.loadMore();
	await answer();
	pages.loadMore();
	ids.splice(0, 3, 'x');
	pages.reload();
	// Question 1 was for the page from 2, and the reload has overtaken it.
	await answer(1);
	expect(held()).toBe('ab');
	await answer();
	expect(held()).toBe('x');
	pages.update('x', { _id: 'z' });
	expect(held()).toBe('z');
});

test('a page that fails is asked for again only when somebody wants it', async () => {
	const load = jest.fn().mockRejectedValueOnce(new Error('Aborted')).mockResolvedValue(rows('a'));
	const pages = new Pages(load, 2);
	pages.loadMore();
	await settled();
	expect(pages.read()).toMatchObject({ hasFailed: true, isLoading: false, isComplete: false });
	// The end of a list is reached at each drawing, so asking here would repeat a failing question
	// endlessly.
	pages.reachEnd();
	expect(load).toHaveBeenCalledTimes(1);
	pages.loadMore();
	await settled();
	expect(pages.read()).toMatchObject({ items: rows('a'), hasFailed: false, isComplete: true });
});

test('rows that could not be read anew stay, and are read anew once somebody wants it', async () => {
	const load = jest.fn().mockResolvedValue(rows('a'));
	const pages = new Pages(load, 2);
	pages.loadMore();
	await settled();
	load.mockRejectedValueOnce(new Error('Aborted'));
	pages.reload();
	await settled();
	expect(pages.read()).toMatchObject({ items: rows('a'), hasFailed: true, isComplete: false });
	load.mockResolvedValue(rows('b'));
	// Reads from 0 again rather than from 1, as the failed reload is still owed; 'b' replaces 'a'
	// instead of following it.
	pages.loadMore();
	await settled();
	expect(pages.read()).toMatchObject({ items: rows('b'), hasFailed: false, isComplete: true });
});

test('where the workspace tells how many rows there are, it neither asks in vain nor misses those that move up', async () => {
	const ids = ['a', 'b', 'c', 'd', 'e'];
	const load = jest.fn(async (offset: number) => ({
		items: rows(...ids.slice(offset, offset + 2)),
		total: ids.length
	}));
	// Pages of two are short of 50, yet not the last: the total decides.
	const pages = new Pages(load, 50);
	const next = async () => {
		pages.loadMore();
		await settled();
		return pages
			.read()
			.items.map(({ _id }) => _id)
			.join('');
	};
	expect(await next()).toBe('ab');
	ids.shift();
	// The total fell from 5 to 4, so the page from 2 is thrown away and asked for from 1, which
	// brings 'cd'.
	expect(await next()).toBe('abcd');
	ids.unshift('x');
	// The next offset falls from 3 to 2. That page, 'cd', is known, so 'e' is fetched from 4 in
	// the same go, and 5 rows of 5 are the end.
	pages.remove('a');
	expect([await next(), pages.read().isComplete]).toEqual(['bcde', true]);
});

test('a list without a total may say itself which page is the last', async () => {
	const ids = ['a', 'b', 'c'];
	const load = jest.fn(async (offset: number) => {
		const items = rows(...ids.slice(offset, offset + 2));
		return { items, isLast: items.length < 2 };
	});
	const pages = new Pages(load, 50);
	for (let page = 0; page < 3; page++) {
		pages.loadMore();
		await settled();
	}
	expect([pages.read().items, pages.read().isComplete]).toEqual([rows(...ids), true]);
	// `isLast` outweighs the short first page, and once it is true the third `loadMore` asks
	// nothing.
	expect(load.mock.calls).toEqual([[0], [2]]);
});
