/*
 * Uses jobs of 40 ms, longer than a whole turn of 30, so that one job fills each turn.
 */
import { takeTurn } from './takeTurn';

test('slow jobs leave the page time between them, and a dropped one never runs', async () => {
	const done: string[] = [];
	const slowly = (name: string) => () => {
		for (const end = performance.now() + 40; performance.now() < end; );
		done.push(name);
	};
	takeTurn(slowly('first'));
	takeTurn(slowly('second'));
	takeTurn(slowly('dropped'))();
	takeTurn(slowly('third'));
	expect(done).toEqual(['first']);
	// The timer for the second turn was set before this one, so it fires first; the third job
	// needs yet another turn.
	await new Promise(resolve => setTimeout(resolve));
	expect(done).toEqual(['first', 'second']);
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(done).toEqual(['first', 'second', 'third']);
});
