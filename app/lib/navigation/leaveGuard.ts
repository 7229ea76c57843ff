/**
 * A form with something unsaved holds back what would close it, and asks. Whoever wanted to lead the user past it may have
 * had further steps in mind.
 */
interface Question {
	goOn?: () => void;
}

let asked: Question | null = null;

/** For the form: call `goOn` of what this gives back once the user has agreed and the form has closed. */
export function holdBack(): Question {
	asked = {};
	return asked;
}

/** Goes on at once, or when the user has agreed to lose what they haven't saved. */
export function leaveThen(leave: () => void, goOn: () => void): void {
	asked = null;
	leave();
	const question = asked as Question | null;
	if (question) question.goOn = goOn;
	else goOn();
}
