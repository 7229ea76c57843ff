/*
 * Records the order in which four pieces of work begin with two places, ending them one by one by
 * hand.
 */
import { fewAtATime } from './fewAtATime';

it('runs so many at a time, then the latest first, whether they succeed or not', async () => {
	const inTurn = fewAtATime(2);
	const begun: number[] = [];
	const ends: (() => void)[] = [];
	const all = [1, 2, 3, 4].map(number =>
		inTurn(() => {
			begun.push(number);
			return new Promise<void>((resolve, reject) => ends.push(number === 1 ? reject : resolve));
		})
	);
	// Attached before the first work fails, or its rejection would go unhandled.
	const results = Promise.allSettled(all);
	for (const seen of [
		[1, 2],
		[1, 2, 4],
		[1, 2, 4, 3]
	]) {
		// Pending promise callbacks run before this tick, so a freed place has been passed on.
		await new Promise(process.nextTick);
		expect(begun).toEqual(seen);
		ends.shift()?.();
	}
	ends.shift()?.();
	expect((await results).map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'fulfilled', 'fulfilled']);
});
