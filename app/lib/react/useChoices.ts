import { useRef, useState } from 'react';

/** Told apart by identity: the user may come back to the same value. */
interface Choice<Value> {
	readonly value: Value;
}

interface Choices<Value> {
	/** What `held` said last while the choice was on its way. */
	readonly over: unknown;
	readonly shown?: Choice<Value>;
	/** The latest that was saved. The one that is shown is still on its way when it is another. */
	readonly saved?: Choice<Value>;
}

/**
 * What the user chooses shows at once, and goes back to what was saved before when it can't be saved. Once it is saved it
 * counts until `held`, what is known of the workspace, says something new under that name, as it also does after a change on
 * another device.
 */
export function useChoices<Name extends string, Value>(held: { readonly [Key in Name]?: unknown }) {
	const [known, setKnown] = useState<ReadonlyMap<Name, Choices<Value>>>(new Map());
	/** Of two that overtake each other on their way the earlier one would count. */
	const saving = useRef<Promise<unknown>>(Promise.resolve());
	const outdated = [...known].filter(([name, { over }]) => over !== held[name]);
	if (outdated.length) {
		const choices = new Map(known);
		for (const [name, choice] of outdated) {
			// What is on its way comes after that: the news may be of an earlier choice.
			if (choice.shown !== choice.saved) choices.set(name, { ...choice, over: held[name] });
			else choices.delete(name);
		}
		setKnown(choices);
	}

	/** Whether it was saved. */
	async function choose(name: Name, value: Value, save: () => Promise<boolean>): Promise<boolean> {
		const choice = { value };
		let isSaved = false;
		setKnown(now => new Map(now).set(name, { ...now.get(name), over: held[name], shown: choice }));
		try {
			const turn = saving.current.then(save);
			saving.current = turn.catch(() => {});
			isSaved = await turn;
		} finally {
			setKnown(now => {
				const before = now.get(name);
				if (!before) return now;
				const shown = isSaved || before.shown !== choice ? before.shown : before.saved;
				return new Map(now).set(name, { ...before, shown, saved: isSaved ? choice : before.saved });
			});
		}
		return isSaved;
	}

	return { chosen: (name: Name): Value | undefined => known.get(name)?.shown?.value, choose };
}
