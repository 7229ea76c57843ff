/** For so long a room keeps its name and its id, as far as an unattended client is concerned. */
const KEPT_FOR = 3_600_000;

type Call = (...args: never[]) => Promise<unknown>;

/** The call, asked once an hour for each of its arguments. A failure isn't kept: the next call asks again. */
export function rememberAnswers(call: Call): Call {
	const answers = new Map<string, { readonly answer: Promise<unknown>; readonly until: number }>();
	return (...args) => {
		const key = JSON.stringify(args);
		const known = answers.get(key);
		if (known && known.until > Date.now()) return known.answer;
		const answer = call(...args);
		answers.set(key, { answer, until: Date.now() + KEPT_FOR });
		answer.catch(() => answers.delete(key));
		return answer;
	};
}
