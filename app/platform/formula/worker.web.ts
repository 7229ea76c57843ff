/** Runs apart from the page, and sets one formula after the other. */
import { type Formula, typeset } from './typeset';

export interface Question {
	readonly source: string;
}

export interface Answer {
	readonly formula?: Formula;
	/** What is wrong with the source. */
	readonly error?: string;
}

self.onmessage = ({ data }: MessageEvent<Question>) => self.postMessage(answerTo(data));

function answerTo({ source }: Question): Answer {
	try {
		return { formula: typeset(source) };
	} catch (error) {
		return { error: error instanceof Error ? error.message : String(error) };
	}
}
