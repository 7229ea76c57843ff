/*
 * Runs each case against a mocked clock that moves only when told to. The shared body lets a first
 * press at (100, 100) through as a way "back", waits 10 ms and hands its checker to the case,
 * which sets the scene for a second press. Expected is whether that one is refused.
 */
import { beginFirstMoment, forgetLastPress, noteScreen } from './firstMoment';

let now = 0;
// The last press is module state that outlives a test, so the clock never goes back: 10 seconds
// put it beyond the 1000 ms of patience.
beforeEach(() => {
	now += 10_000;
	jest.spyOn(performance, 'now').mockImplementation(() => now);
});

const at = (pageX: number, pageY: number) => ({ nativeEvent: { pageX, pageY } });
const after = (time: number) => {
	now += time;
};

test.each<[string, boolean, (first: ReturnType<typeof beginFirstMoment>) => boolean]>([
	[
		'what the press has brought up',
		true,
		() => {
			const isTooEarly = beginFirstMoment();
			// A refused press isn't stored, so both are measured against the first one, 210 ms
			// earlier and about 2.8 away.
			after(200);
			// However often somebody presses.
			return isTooEarly(at(102, 98)) && isTooEarly(at(102, 98));
		}
	],
	[
		'what comes up late under an impatient finger',
		true,
		() => {
			after(600);
			const isTooEarly = beginFirstMoment();
			after(100);
			return isTooEarly(at(100, 100));
		}
	],
	[
		'what has been there for a moment',
		false,
		() => {
			const isTooEarly = beginFirstMoment();
			after(501);
			return isTooEarly(at(100, 100));
		}
	],
	[
		'a screen that is gone back to',
		true,
		first => {
			noteScreen();
			return first(at(100, 100));
		}
	],
	[
		'its own way out',
		false,
		first => {
			noteScreen();
			return first(at(100, 100), 'close');
		}
	],
	['the same button', false, first => first(at(100, 100))],
	['another place', false, () => beginFirstMoment()(at(100, 131))],
	['a key or a screen reader', false, () => beginFirstMoment()(at(0, 0))],
	[
		'what typing has brought up',
		false,
		() => {
			forgetLastPress();
			return beginFirstMoment()(at(100, 100));
		}
	]
])('of %s a second press means what stood there before: %s', (_, expected, pressAgain) => {
	const isTooEarly = beginFirstMoment();
	after(1000);
	expect(isTooEarly(at(100, 100), 'back')).toBe(false);
	after(10);
	expect(pressAgain(isTooEarly)).toBe(expected);
});
