import { useRef, useState } from 'react';

/** Told apart by identity: the user may come back to the same value. */
interface Choice<Value> {
	readonly value: Value;
}

interface Choices<Value> {
	/** What `held` said when the user chose. */
	readonly over: unknown;
	readonly shown?: Choice<Value>;
	/** The latest that was saved. */
	readonly saved?: Choice<Value>;
}

/**
 * What the user chooses shows at once, and goes back to what was saved before when it can't be saved. It counts until `held`,
 * what is known of the workspace, says something new under that name, as it also does after a change on another device.
 */
export function useChoices<Name extends string, Value>(held: { readonly [Key in Name]?: unknown }) {
	const [known, setKnown] = useState<ReadonlyMap<Name, Choices<Value>>>(new Map());
	/** Of two that overtake each other on their way the earlier one would count. */
	const saving = useRef<Promise<unknown>>(Promise.resolve());
	const choices = new Map([...known].filter(([name, { over }]) => over === held[name]));
	if (choices.size < known.size) setKnown(choices);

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

	return { chosen: (name: Name): Value | undefined => choices.get(name)?.shown?.value, choose };
}
